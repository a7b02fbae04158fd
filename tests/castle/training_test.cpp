#include "protocol/training.h"

#include "castle/units/unit_order.h"
#include "common/hub/red_dot.h"
#include "player/change_bag.h"
#include "tables/castle/ids.h"
#include "tests/game_test.h"

namespace {

struct Training : GameTest {
    TrainingEntity& trained(TrainingType type, size_t index = 0) { return account.trained[type][index]; }
    void open_unit(TrainingTab tab, int32_t unit) {
        open(SID_TRAIN + int{tab});
        tap("unit_" + std::to_string(unit));
    }
};

}  // namespace

TEST_F(Training, ArchersRiseOnceATouchAndComeToTheWallWhenItCloses) {
    enter();
    int told = 0;
    const auto listener = events().on(EVN_REF_TEAM, [&](TeamMemberType group) { told += group == TEAM_TYPE_ARCH; });
    open(SID_TRAIN);
    go_back();
    EXPECT_EQ(told, 0);

    open(SID_TRAIN);
    tap("Button_up");
    hold("Button_up", 2.5);
    drag("Button_up", Vec2{0, 400});
    EXPECT_EQ(asked<JexTrainingOpMsg>(), 2);
    EXPECT_EQ(text("Panel_info1"), "等级：22");
    EXPECT_EQ(get_archer_obj_inf().mUpNum, 2);
    go_back();
    EXPECT_EQ(told, 1);
}

TEST_F(Training, AnArmyIsUnlockedAndRaisedUntilTheArchersHoldItBack) {
    enter([&] { trained(TrainingType::ARCHER).mLv = 5; });
    open_unit(TTAG_ARMY, 4006);
    tap("Image_bg/Button_up");
    ASSERT_TRUE(wait_for("Button_get"));
    tap("Button_get");
    pass(1);
    EXPECT_TRUE(getRedDotState(RID_TRAIN_306006, 4006));
    EXPECT_FALSE(getRedDotState(RID_TRAIN_306006, 4001));

    tap("unit_4006");
    tap("Image_bg/Button_up");
    EXPECT_EQ(text("Image_levelBg/Label_value"), "2");
    EXPECT_TRUE(sees("弓箭手达到6级可继续升级"));
    EXPECT_FALSE(getRedDotState(RID_TRAIN_306006, 4006));
    tap("Image_bg/BtnGO");
    EXPECT_EQ(text("Label_48"), "弓箭手");
    EXPECT_FALSE(find("Label_heroName"));
}

TEST_F(Training, ANewArmyTakesAFreePlaceOnTheWallAlsoWhenItsReplyWasLost) {
    enter();
    QvBatTeam& team = *change_battle_bag().get_main_bat_team();
    team.remove_from_team(TEAM_TYPE_EXFORCE, 4002);
    team.send_team_to_server();
    open_unit(TTAG_ARMY, 4006);
    account.trained[TrainingType::ARMY].push_back({.mLv = 1, .mEntityID = 4006});
    reconnect();
    ASSERT_TRUE(wait_for("Button_get")) << "the panel still offers the unlock";
    enter_again();
    EXPECT_TRUE(get_battle_bag().check_on_team(TEAM_TYPE_EXFORCE, 4006));
}

TEST_F(Training, ANewcomerTakesAFreePlaceOnTheWallAlsoWhenThePlayerHasGoneOn) {
    without_mood();
    enter();
    QvBatTeam& team = *change_battle_bag().get_main_bat_team();
    team.remove_from_team(TEAM_TYPE_EXFORCE, 4002), team.remove_from_team(TEAM_TYPE_BUILD, 8001);
    team.send_team_to_server();
    servers.trouble.late = 2;
    for (const auto& [page, unit, group] : {std::tuple(SID_TRAIN + int{TTAG_ARMY}, 4006, TEAM_TYPE_EXFORCE),
                                            {SID_BUILD + int{BTAG_BUILD}, 8006, TEAM_TYPE_BUILD}}) {
        open(page);
        tap("unit_" + std::to_string(unit));
        tap("Image_bg/Button_up");
        tap_outside();
        go_back();
        EXPECT_FALSE(get_battle_bag().check_on_team(group, unit));
        pass(2);
        EXPECT_TRUE(get_battle_bag().check_on_team(group, unit));
    }
}

TEST_F(Training, CardsShowLevelsThatABreakHasChanged) {
    enter();
    open(SID_TRAIN + int{TTAG_ARMY});
    trained(TrainingType::ARMY).mLv = 33;
    reconnect();
    EXPECT_TRUE(wait_for("unit_4001/@33", 15));
}

TEST_F(Training, ALeadersCommandLiftsHisCap) {
    enter([&] {
        trained(TrainingType::LEAD).mLv = 29, trained(TrainingType::ARCHER).mLv = 30;
        account.items[ITM_MY_GOLD] = 1'000'000;
    });
    open_unit(TTAG_LEAD, 2001);
    EXPECT_FALSE(getRedDotState(RID_TRAIN_306010, 2001));
    tap("Image_bg/Button_up");
    EXPECT_EQ(text("Label_upTips"), "统率等级达到3级可继续升级");
    tap("Image_bg/Button_up");
    EXPECT_EQ(toast(), "统率等级不足");
    EXPECT_TRUE(getRedDotState(RID_TRAIN_306010, 2001));

    tap("Button_command");
    tap("Image_bg/Button_up");
    EXPECT_TRUE(text("note_1").find("·LV3") != std::string::npos);
    EXPECT_TRUE(sees("弓箭手达到45级可提升统率"));
    tap("Button_leadUp");
    tap("Image_bg/Button_up");
    EXPECT_EQ(trained(TrainingType::LEAD).mLv, 31);

    servers.on([](const JexTrainingOpMsg& ask) {
        return JexTrainingOpMsgAck{ask.mUid, ask.mOptType, ask.mEntityType, ask.mEntityID, 0, 2};
    });
    tap("Image_bg/Button_up");
    EXPECT_EQ(toast(), "操作失败");
    EXPECT_EQ(text("Image_levelBg/Label_value"), "31");
}

TEST_F(Training, CardsStandByTeamThenLevelAndThoseFirstThatCanBeUnlocked) {
    enter([&] {
        trained(TrainingType::ARMY, 1).mLv = 21, trained(TrainingType::ARMY, 4).mLv = 50;
        account.items[102070] = 19, account.items[102090] = 20;
    });
    const std::vector<int32_t> armies = {4001, 4002, 4003, 4004, 4005, 4006, 4007, 4008};
    const UnitShelves shelves = sort_unit_cards(armies, TEAM_TYPE_EXFORCE);
    EXPECT_EQ(shelves.owned, (std::vector{4002, 4001, 4003, 4005, 4004}));
    EXPECT_EQ(shelves.locked, (std::vector{4008, 4006, 4007}));
    EXPECT_EQ(sort_unit_cards(armies, TEAM_TYPE_EXFORCE, 4002).owned.back(), 4002);
}
