#include "common/hub/red_dot.h"
#include "engine/image.h"
#include "player/change_bag.h"
#include "protocol/building.h"
#include "protocol/gem.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "tables/castle/ids.h"
#include "tables/castle/upgrade_step.h"
#include "tables/castle_stage.h"
#include "tables/hall/ids.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kBricks = 102005;

struct Institute : GameTest {
    void open_building(int32_t building) {
        open(SID_BUILD + int{BTAG_BUILD});
        tap("unit_" + std::to_string(building));
    }
};

}  // namespace

TEST_F(Institute, TheCastleRisesForItsPriceAndOnlyOnceForADoubleTouch) {
    enter([&] { account.castle_level = 41, account.items[ITM_MY_GOLD] = get_castle_up_cost(41) * 3; });
    open(SID_BUILD);
    const std::string life = text("panel_info_2/txt_front");
    servers.trouble.late = 1;
    tap("Button_up");
    tap("Button_up");
    pass(1.5);
    EXPECT_EQ(asked<JexCastleUpMsg>(), 1);
    EXPECT_EQ(text("panel_info_1"), "城堡等级：42");
    EXPECT_NE(text("panel_info_2/txt_front"), life);
    EXPECT_EQ(owned(ITM_MY_GOLD), get_castle_up_cost(41) * 2);
}

TEST_F(Institute, TheWallShowsARaisedCastleWhenTheWindowCloses) {
    enter([&] { account.castle_level = 30; });
    const std::string figures = text("CastleAtr");
    const auto bricks = [] { return find_as<Image>("build01/bkg")->picture(); };
    const Picture before = bricks();  // as long as it is held, no other picture takes its room
    open(SID_BUILD);
    tap("Button_up");
    go_back();
    tap("btmBTN/batBTN");
    pass(1.5);
    EXPECT_NE(text("CastleAtr"), figures);
    EXPECT_FALSE(bricks().pixels == before.pixels && bricks().texture == before.texture);
}

TEST_F(Institute, TheCastleIsAsStrongInTheYardAsInTheInstitute) {
    constexpr int64_t kGuard = 15;
    constexpr int32_t kBead = 90001;
    enter([&] {
        account.castle_level = 30;
        account.gems = {{kBead, 1, 1, kGuard, 1, 1}};
        worn_by(*find_hero(account, kGuard), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kBead, 1};
    });
    for (const int32_t gem_level : {1, 40}) {
        tap("btmBTN/batBTN");
        pass(1.5);
        account.gems[0].mDmDLv = gem_level;  // while he looks at the yard
        servers.push(SCRefDmd{{account.gems[0]}});
        pass(0.5);
        const std::string life = text("castleHP"), armour = text("castleDF");
        open(SID_BUILD);
        EXPECT_EQ(text("panel_info_2/txt_front"), life);
        EXPECT_EQ(text("panel_info_3/txt_front"), armour);
        go_back();
    }
}

TEST_F(Institute, TheCastleSaysWhatHoldsItBack) {
    enter([&] {
        account.main_stage = 30;
        account.castle_level = 200, account.items[kBricks] = 0, account.items[ITM_MY_GOLD] = 0;
    });
    open(SID_BUILD);
    EXPECT_FALSE(find("Button_up"));
    EXPECT_TRUE(sees("6名英雄达到152级可继续强化")) << "the hall is closed, and would have their level";
    tap("BtnGO"), pass(1);
    EXPECT_TRUE(find("SCNadvBTN") && !find("CastleUpGrade"));
    open(SID_BUILD);

    change_battle_bag().setVahaState(152);
    events().raise(EVN_REF_CAST);
    EXPECT_FALSE(find("BtnGO"));
    tap("Button_up");
    EXPECT_EQ(toast(), "青砖不足") << "the rarer of two";

    servers.push(JexGetCastleMsgAck{0, account.role_id, get_castle_max_level()});
    pass(0.3);
    EXPECT_EQ(text("Button_up"), "MAX");
    tap("Button_up");
    EXPECT_EQ(toast(), "城堡已满级");
    EXPECT_EQ(asked<JexCastleUpMsg>(), 0);
}

TEST_F(Institute, ADotLeadsToTheCastleWhileItsStageCanBePaid) {
    enter([&] { account.items.clear(), account.talent_points = 0; });
    const auto lit = [] {
        return getRedDotState(RID_BUILD_309005) + getRedDotState(309001) + getRedDotState(RID_CITY);
    };
    EXPECT_FALSE(getRedDotState(309001) || getRedDotState(306001));
    for (const auto& [item, count] : castle_stage_step(40).costs)
        change_item(servers, item, static_cast<int32_t>(count));
    pass(1);
    EXPECT_EQ(lit(), 3);
    open(SID_BUILD);
    EXPECT_TRUE(find("Button_castle/redNdNa") && find("Button_up/redNdNa"));
    change_item(servers, kBricks, -1);
    pass(1);
    EXPECT_FALSE(getRedDotState(RID_BUILD_309005) || getRedDotState(309001));
}

TEST_F(Institute, OpensNeverOnTheRunesAndKeepsTheTownHiddenUnderTwoWindows) {
    enter([&] { account.trained[TrainingType::ARCHER][0].mLv = 60; });
    tap("btmBTN/cityBTN");
    open(SID_BUILD + int{BTAG_RUNE});
    EXPECT_EQ(text("Label_48"), "城堡");
    open(SID_BUILD + int{BTAG_RUNE});
    EXPECT_EQ(text("Label_48"), "符文");
    go_back();

    open(SID_TRAIN);
    tap("BtnGO");
    ASSERT_TRUE(find("CastleUpGrade"));
    go_back();
    EXPECT_FALSE(find("jzJianZ"));
    go_back();
    EXPECT_TRUE(find("jzJianZ"));
}

TEST_F(Institute, ABuildingIsUnlockedAnnouncedAndFliesIntoTheList) {
    without_mood();
    enter();
    open_building(8007);
    tap("Image_bg/Button_up");
    EXPECT_TRUE(toast().ends_with("不足"));
    tap_outside();

    tap("unit_8006");
    tap("Image_bg/Button_up");
    ASSERT_TRUE(wait_for("Button_get"));
    EXPECT_TRUE(find("Label_attack") && !find("Label_life"));
    tap("Button_get");
    EXPECT_TRUE(find("flying_card"));
    pass(1);
    EXPECT_FALSE(find("flying_card"));
    EXPECT_TRUE(find("list/#2/unit_8006")) << "the last of the unlocked ones";
    EXPECT_EQ(account.buildings[8006], 1);
}

TEST_F(Institute, LevelsEarnTalentPointsAndAResetGivesThemBack) {
    without_mood();
    enter([&] { account.talent_points = 2, account.buildings[8002] = 30, account.items[ITM_MY_GEMS] = 250; });
    open_building(8001);
    EXPECT_EQ(text("Image_levelBg/Label_value"), "10") << "not that of a building that was asked for beside it";
    tap("Image_bg/Button_up");
    EXPECT_TRUE(find("flying_point"));
    pass(1);
    EXPECT_EQ(text("TechNum"), "(3)");

    tap("Button_talend");
    tap("Button_reset");
    EXPECT_EQ(toast(), "暂无可重置的天赋");
    tap("techNd12");
    tap("Panel_bottom/Button_up");
    EXPECT_EQ(toast(), "前置条件不满足");
    tap_outside();
    tap("techNd11");
    for (int point = 0; point < 4; ++point) tap("Panel_bottom/Button_up");
    EXPECT_EQ(toast(), "科技点不足");
    EXPECT_EQ(text("Label_curLevel"), "等级：3/5");
    tap_outside();
    EXPECT_FALSE(dimmed("techNd12/icon"));
    EXPECT_FALSE(getRedDotState(RID_BUILD_309010, 8001));

    tap("Button_reset");
    confirm();
    pass(0.5);
    EXPECT_EQ(text("Label_talentNum"), "3");
    EXPECT_TRUE(dimmed("techNd12/icon"));
    EXPECT_EQ(owned(ITM_MY_GEMS), 50);
}

TEST_F(Institute, AFullTalentOpensTheNextOneForGood) {
    enter([&] {
        account.talent_points = 2;
        account.talents[8001] = {{800111, 5}, {800112, 3}, {800113, 5}, {800114, 2}};  // the fifth wants 18 before it
    });
    open_building(8001);
    tap("Button_talend");
    tap("techNd14");
    tap("Panel_bottom/Button_up");
    tap_outside();
    tap_outside();
    tap("unit_8001");
    tap("Button_talend");
    EXPECT_FALSE(dimmed("techNd15/icon"));
    tap("techNd15");
    tap("Panel_bottom/Button_up");
    EXPECT_EQ(text("Label_curLevel"), "等级：1/5");
}
