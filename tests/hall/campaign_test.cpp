#include "hall/campaign.h"

#include "app/debug.h"
#include "battle/course/entry.h"
#include "battle/world/world.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/hub/server_day.h"
#include "common/popups/gem_box.h"
#include "common/popups/in_turn.h"
#include "device/settings.h"
#include "engine/list.h"
#include "engine/skeleton.h"
#include "hall/hall_test.h"
#include "hall/level_bar.h"
#include "player/change_bag.h"
#include "player/popups.h"
#include "protocol/battle.h"
#include "protocol/idle_reward.h"
#include "protocol/player_info.h"
#include "purchase/vip.h"
#include "standin/bag.h"
#include "standin/battle/idle.h"
#include "standin/resets.h"
#include "tables/battle_copy.h"
#include "tables/double_reward/ids.h"
#include "tables/hall/ids.h"
#include "tables/task.h"
#include "tables/tasks/ids.h"
#include "tests/hands/within_reach.h"

namespace {

struct CampaignTest : HallTest {
    static int64_t gold() { return get_battle_bag().get_my_unique_item(ITM_MY_GOLD); }
    static BattleField& field() { return GetBattleWorld("batAuto")->sim().field; }

    /// How many of a kind of unit are on the field.
    static int64_t count(int32_t kind) {
        return std::ranges::count_if(field().fighters, [kind](const Fighter& fighter) {
            return fighter.state != FighterState::free && field().plan(fighter).kind == kind;
        });
    }
    bool show_runs() {
        const int32_t before = field().now;
        pass(0.3);
        return field().now > before;
    }
    void choose_tab(const char* tab) {
        switch_bottom_button(tab);
        pass(0.3);
    }

    /// Of the battle that is on the screen; 0 without one.
    int32_t fought_stage() {
        const auto* battle = dynamic_cast<BattleCourse*>(find("QvBatSCN"));
        return battle ? battle->get_battle_arg().mStageID : 0;
    }
    void end_battle(bool won) {
        pass(1.5);
        ASSERT_TRUE(GetBattleWorld("batMain"));
        GetBattleWorld("batMain")->ntf_debug_finish(won);
        pass(5);
        tap("clickOn");
    }
};

}  // namespace

// The idle show -------------------------------------------------------------------------------------------------------

TEST_F(CampaignTest, TheWholeLineUpFightsAndFollowsItsChanges) {
    enter_hall();
    const std::map<int32_t, int64_t> all = {{OBJT_HERO, 5},  {OBJT_LEAD, 1},    {OBJT_YJUN, 30},
                                            {OBJT_BUILD, 4}, {OBJT_ARCHER, 20}, {OBJT_TOWER, 1}};
    for (const TeamMemberType group : {TEAM_TYPE_NONE, TEAM_TYPE_EXFORCE, TEAM_TYPE_BUILD, TEAM_TYPE_ARCH}) {
        send_ref_battle_team_event(group);  // nobody comes twice
        for (const auto& [kind, many] : all) EXPECT_EQ(count(kind), many) << kind;
    }

    pass(10);
    const std::string life = text("castleHP");
    const int changes = servers.count_asked(JxCSTeamMdy::kId);
    change_battle_bag().remove_bag_hero(get_battle_bag().get_main_bat_team()->mHero.at(2).mDbID);
    send_ref_battle_team_event(TEAM_TYPE_HERO);
    EXPECT_TRUE(show_runs());
    EXPECT_EQ(count(OBJT_HERO), 4);
    EXPECT_TRUE(find("guard02/free"));
    EXPECT_NE(text("castleHP"), life) << "each hero strengthens the wall";
    EXPECT_EQ(servers.count_asked(JxCSTeamMdy::kId), changes + 1);
}

TEST_F(CampaignTest, TheWavesComeForEverAlsoToALoneHero) {
    give_everything(servers.account);
    servers.account.trained[TrainingType::ARCHER].front().mLv = 1;
    enter_hall();
    QvBatTeam& team = *change_battle_bag().get_main_bat_team();
    for (const bool alone : {false, true}) {
        if (alone) team.mHero = {*team.mHero.begin()}, team.mArmY = team.mBuild = team.mLead = {};
        get_auto_battle_scene()->prepaire_battle_auto();
        BattleWorld& world = *GetBattleWorld("batAuto");
        world.set_fast_mode(10);
        for (int i = 0; i < 60 && world.sim().waves.round() < 3; ++i) pass(1);
        EXPECT_EQ(world.sim().waves.round(), 3) << alone;
    }
}

TEST_F(CampaignTest, TheShowRestsUnseenAndWhenItIsSwitchedOff) {
    LCSetUserCfgBool("BatAutoOn", false);
    enter_hall();
    EXPECT_EQ(count(OBJT_HERO), 5);
    EXPECT_FALSE(show_runs());

    choose_tab("cityBTN");
    LCSetUserCfgBool("BatAutoOn", true);
    get_auto_battle_scene()->prepaire_battle_auto();
    EXPECT_FALSE(show_runs());
    choose_tab("batBTN");
    EXPECT_TRUE(show_runs());
    EXPECT_EQ(count(OBJT_HERO), 5);
}

TEST_F(CampaignTest, ASlotOpensTheEditorWhichClosesWithTheTab) {
    give_everything(servers.account);
    servers.account.buildings.clear();
    enter_hall();
    EXPECT_FALSE(find("build01")) << "he has no buildings";

    for (const auto& [slot, kind] : {std::pair{"guard02", "英雄"}, {"MyLead", "领军"}, {"ArmY03", "远征军"}}) {
        tap(slot);
        EXPECT_EQ(text("TeamChange/name"), kind);
        choose_tab("cityBTN");
        EXPECT_FALSE(find("TeamChange"));
        choose_tab("batBTN");
    }
}

TEST_F(CampaignTest, TheEditorNamesWhoeverJoinsUntilHeLeaves) {
    enter_hall();
    const std::string hero =
        "TeamChange/hero_" + std::to_string(get_battle_bag().get_main_bat_team()->mHero.at(2).mDbID);
    tap("guard02"), pass(0.5);
    tap(hero);
    EXPECT_EQ(text("TeamChange/name"), "英雄");
    tap(hero);
    EXPECT_NE(text("TeamChange/name").find(" · "), std::string::npos) << text("TeamChange/name");
    tap(hero);
    EXPECT_EQ(text("TeamChange/name"), "英雄");
}

TEST_F(CampaignTest, DevelopersHaveTheirButtons) {
    enter_hall();
    EXPECT_FALSE(find("Debug01"));
    events().raise(EVN_DEBUG_OP, true);
    const Node* const first = find("Debug01");
    pass_main_wave(true);
    EXPECT_EQ(text("MainWave"), "96");
    tap("Debug01");
    EXPECT_TRUE(wait_until([] { return !sees("正在加载"); }));
    EXPECT_TRUE(show_runs()) << "on the tables that it began with";
    LCSetUserCfgInt("FastMode", 2);
    tap("Debug02");
    EXPECT_EQ(LCGetUserCfgInt("FastMode", -1), 0);

    events().raise(EVN_DEBUG_OP, false);
    get_auto_battle_scene()->enable_auto_battle(true);
    EXPECT_FALSE(find("Debug01"));
    EXPECT_FALSE(is_debug_of(DBST_INF));
    events().raise(EVN_DEBUG_OP, true);
    EXPECT_EQ(find("Debug01"), first);
}

// The main stage ------------------------------------------------------------------------------------------------------

TEST_F(CampaignTest, AStageIsFoughtAndTheShowGoesOnAfterIt) {
    enter_hall();
    const Node* const of_the_show[] = {find("btnStart"), find("BatLvTOP"), find("guard01")};  // the battle has its own
    servers.trouble.late = 0.8;
    tap("btnStart");
    tap("btnStart");
    pass(1);
    servers.trouble.late = 0;
    EXPECT_EQ(fought_stage(), 96);
    get_auto_battle_scene()->set_visible(true);  // a window over the battle has closed
    EXPECT_FALSE(show_runs());
    for (const Node* part : of_the_show) EXPECT_FALSE(part->shown()) << part->name();

    end_battle(false);
    EXPECT_TRUE(show_runs());
    tap("LvBat");
    end_battle(true);
    EXPECT_FALSE(find("LvBat"));
    get_auto_battle_scene()->auto_continue_battle(true);
    pass(0.3);
    EXPECT_EQ(fought_stage(), 97);
}

TEST_F(CampaignTest, ABattleIsSeenThoughAnotherTabWasTouchedWithItsButton) {
    enter_hall();
    const Vec2 heroes = centre_of(*find("btmLst/advBTN"));
    stage().finger_down(1, heroes);
    for (const char* button : {"btnStart", "btmLst/cityBTN"}) flick(centre_of(*find(button)));
    pass(1);
    stage().finger_up(1, heroes);
    pass(1);
    EXPECT_EQ(fought_stage(), 96);
}

TEST_F(CampaignTest, ASlowStartIsSeenAndCounts) {
    enter_hall();
    servers.trouble.late = 6;
    tap("btnStart");
    pass(5);
    tap("btnStart");  // once more: the server counts the later one
    pass(0.1);
    get_main_ctrl().onGoToMoudle(SID_TASK_ID);
    choose_tab("cityBTN");
    pass(6);
    servers.trouble.late = 0;
    EXPECT_EQ(fought_stage(), 96);
    EXPECT_FALSE(find("ListView_1")) << "the tasks lie over the battle";
    pass(6);
    choose_tab("cityBTN");
    EXPECT_EQ(get_menu_btm_name(), "batBTN");
    end_battle(true);
    EXPECT_EQ(account.main_stage, 96);
}

TEST_F(CampaignTest, NobodyFightsWithAnEmptyWall) {
    enter_hall();
    QvBatTeam& team = *change_battle_bag().get_main_bat_team();
    team.mHero = team.mBuild = {};
    tap("btnStart");
    EXPECT_EQ(toast(), "请先带上英雄或建筑");
    get_auto_battle_scene()->auto_continue_battle(true);
    EXPECT_EQ(asked<BatMsgCSStart>(), 0);
}

/// He has cast by touching them until the last blow.
TEST_F(CampaignTest, TouchesThatComeTooLateTakeNobodyOffTheWall) {
    enter_hall();
    tap("btnStart");
    end_battle(false);
    const size_t heroes = get_battle_bag().get_main_bat_team()->mHero.size();
    for (int touches = 0; touches < 12; ++touches) flick(centre_of(*find("guard02"))), pass(0.25);
    EXPECT_EQ(get_battle_bag().get_main_bat_team()->mHero.size(), heroes);
    ASSERT_TRUE(find("TeamChange"));
    pass(0.5);
    tap("guard02");
    EXPECT_EQ(get_battle_bag().get_main_bat_team()->mHero.size(), heroes - 1);
}

/// What leads to the next stage by itself: the tick on the result, and the setting.
TEST_F(CampaignTest, AQuestionHoldsTheNextStageBack) {
    const auto ask = [] { popups().openTipBox({.text = "?", .buttons = {{}}, .locked = true}); };
    enter_hall();
    tap("btnStart");
    end_battle(true);
    pass(1);
    EXPECT_FALSE(find("QvNextBAT"));

    LCSetUserCfgBool("AutoMainBAT", true);
    tap("btnStart");
    end_battle(true);
    ask();
    pass(3);
    EXPECT_FALSE(find("QvNextBAT"));
    confirm();
    ASSERT_TRUE(wait_for("QvNextBAT", 1));
    pass(5.5);
    EXPECT_EQ(fought_stage(), 98);

    pass(1.5);
    GetBattleWorld("batMain")->ntf_debug_finish(true);
    ASSERT_TRUE(wait_for("ToNxt/click"));
    pass(2);
    tap("ToNxt/click");
    ask();
    pass(8);
    EXPECT_EQ(fought_stage(), 0);
    EXPECT_EQ(box(), "?");
    confirm();
    pass(6);
    EXPECT_EQ(fought_stage(), 99);
}

/// A level that a victory brings comes before the next stage, whatever leads there; offers, when he stays in the hall.
TEST_F(CampaignTest, WhatOpensByItselfWaitsForItsTurn) {
    without_mood();
    for (const auto& [passed, by_setting] : {std::pair{9, true}, {12, false}}) {
        account.main_stage = passed;
        enter_again();
        LCSetUserCfgBool("AutoMainBAT", by_setting);
        tap("btnStart");
        pass(1.5);
        for (int level = 0; level < 2; ++level) {
            give(servers, {{ITM_MY_GEMS, 5}}, USERLEVELUPREWARD);
            servers.push(JexMsgPlayerInfoOPACK{account.role_id, PLAYER_OP_TYPE_EX::USERLV, ++account.level});
        }
        GetBattleWorld("batMain")->ntf_debug_finish(true);
        ASSERT_TRUE(wait_for("OverVictory"));
        pass(4);
        EXPECT_FALSE(find("lvAni"));
        tap(by_setting ? "clickOn" : "GoBtn");
        ASSERT_TRUE(wait_for("lvAni/txt_level", 3));
        EXPECT_EQ(text("lvAni/txt_level"), "LV:" + std::to_string(account.level));
        EXPECT_EQ(rows("lvAni/rewards"), 2);
        pass(6);
        EXPECT_EQ(fought_stage(), 0);
        tap_at({0.5f, 0.7f});
        pass(by_setting ? 6.5 : 1);
        EXPECT_EQ(fought_stage(), passed + 2);
    }
    end_battle(false);
    for (const char* offer : {"LimitTimeGift", "FirstRecharge"}) {
        EXPECT_TRUE(wait_until([&] { return describe_screen().find(offer) != std::string::npos; }, 3)) << offer;
        tap_outside();
    }
}

TEST_F(CampaignTest, NothingOpensByItselfOverAQuestion) {
    enter_hall();
    for (const bool about_gems : {false, true}) {
        int opened = 0;
        if (about_gems) {
            ask_to_spend_gems("?", 5, [] {});
        } else {
            popups().openTipBox({.text = "?", .buttons = {{}, {}}});
        }
        open_in_turn(Unasked::Result, "news", [&] { ++opened; });
        pass(2);
        EXPECT_EQ(opened, 0) << about_gems;
        cancel();
        EXPECT_TRUE(wait_until([&] { return opened == 1; }, 2));
    }
}

TEST_F(CampaignTest, AStartGoesOnWithTheStageThatTheServerKnows) {
    servers.on([](const JexMsgPlayerInfo&) {});
    enter_hall();
    EXPECT_FALSE(get_guide_instance().g_guide_show()) << "he is no beginner";
    tap("btnStart");
    EXPECT_EQ(fought_stage(), 0);
    pass(6);
    EXPECT_EQ(toast(), "进入战斗失败，请稍后再试");

    servers.answer_as_usual<JexMsgPlayerInfo>();
    tap("btnStart");
    EXPECT_EQ(fought_stage(), 96);
}

TEST_F(CampaignTest, ARefusedStartOpensNoBattle) {
    enter_hall();
    for (const BatMsgSCStart& reply : {BatMsgSCStart{.mIdOfSys = BAT_KND_MAIN, .mCode = BattleCode{7}},
                                       BatMsgSCStart{.mIdOfSys = BAT_KND_YJ, .mCode = BATTLE_RET_SUCCESS}}) {
        servers.on([&](const BatMsgCSStart&) { return reply; });
        tap("btnStart");
    }
    EXPECT_EQ(servers.count_asked(BatMsgCSStart::kId), 2);
    EXPECT_EQ(fought_stage(), 0);
    EXPECT_TRUE(show_runs());
}

TEST_F(CampaignTest, AnUnansweredStartLeavesOtherAnswersAlone) {
    without_mood();
    enter_hall();
    servers.on([](const BatMsgCSStart&) {});
    tap("btnStart");
    pass(6);
    tap_outside();
    servers.push(BatMsgSCStart{.mIdOfSys = BAT_KND_LORD});
    pass(0.2);
    EXPECT_EQ(toast(), "") << "another battle begins";
    servers.push(BatMsgSCStart{.mIdOfSys = BAT_KND_MAIN});
    pass(0.2);
    EXPECT_EQ(fought_stage(), 0) << "he was told that it failed";
    confirm();
    EXPECT_EQ(fought_stage(), 96);
}

TEST_F(CampaignTest, ALateStartIsLeftByWhoNoLongerWantsIt) {
    without_mood();
    enter_hall();
    std::vector<int64_t> left;
    servers.on([&](const BatMsgCSOver& end) {
        EXPECT_EQ(end.mVictory, BATTLE_RESULT_ERR);
        left.push_back(end.mBatUID);
        return BatMsgSCOver{.mBatUID = end.mBatUID, .mVictory = end.mVictory};
    });
    servers.on([](const BatMsgCSStart&) {});
    const auto start_in_vain = [&] {
        tap("btnStart");
        pass(6);
        tap_outside();
    };

    start_in_vain();
    show_reward_window({{.what = ItemDT{ITM_MY_GOLD, 5}}});
    servers.push(BatMsgSCStart{.mBatUID = 1, .mIdOfSys = BAT_KND_MAIN});
    pass(1);
    EXPECT_EQ(box(), "") << "he is looking at what he got";
    EXPECT_TRUE(close_rewards());
    servers.push(BatMsgSCStart{.mBatUID = 2, .mIdOfSys = BAT_KND_MAIN});
    pass(1);
    popups().openTipBox({.text = "?", .buttons = {{}}});
    confirm();
    pass(1);
    EXPECT_NE(box(), "") << "another question has come in between";
    cancel();
    EXPECT_EQ(left, std::vector<int64_t>{2}) << "of two starts the server knows the later one";

    start_in_vain();
    ASSERT_TRUE(run_copy_battle({.mCopyID = 20701, .mStageID = 7}, nullptr, {}, "terri/"));
    servers.push(BatMsgSCStart{.mBatUID = 3, .mIdOfSys = BAT_KND_MAIN});
    pass(1);
    EXPECT_EQ(box(), "");
    EXPECT_EQ(left.back(), 3) << "he prepares another battle";
    EXPECT_EQ(fought_stage(), 7);
}

TEST_F(CampaignTest, WhoHasOutgrownTheStagesSkipsToTheNextTenth) {
    servers.account.main_stage = 100;
    give_everything(servers.account);
    for (HeroBagRecord& hero : servers.account.heroes) hero.mHeroLv = 200, hero.mColor = 14;
    enter_hall();
    EXPECT_EQ(text("JupLvTx"), "第110关");
    const Node* hand = get_auto_battle_scene()->find("circleNode");
    events().raise(EVN_SHOW_CIRCLE);
    tap("btnGo");
    EXPECT_EQ(fought_stage(), 101) << "he may fight them all the same";
    end_battle(false);
    pass(0.5);
    EXPECT_FALSE(hand->visible()) << "he has fought since a task sent him here";

    events().raise(EVN_SHOW_CIRCLE);
    tap("btnJump");
    EXPECT_EQ(text("LvNd4/txt"), "110");
    EXPECT_FALSE(find("btnJump") || find("btnGo"));
    pass(0.5);
    EXPECT_FALSE(hand->visible()) << "or gone on";
    tap("btnStart");
    EXPECT_EQ(fought_stage(), 110);
}

TEST_F(CampaignTest, BarAndEntriesFollowTheStage) {
    servers.account.main_stage = 0;
    enter_hall();
    EXPECT_FALSE(find("BatLvTOP"));
    EXPECT_FALSE(find("GetAnim"));

    goto_main_wave(1);
    std::string cells;
    for (const char* cell : {"LvNd1", "LvNd2", "LvNd3", "LvNd4", "LvNd5"})
        cells += text(cell + std::string("/txt")) + "|";
    EXPECT_EQ(cells, "||1|2|3|");
    EXPECT_FALSE(find("btnGuajiFast"));
    const float low = find("taskBtn")->to_world({0, 0}).y;

    goto_main_wave(std::max(get_main_level_task_list().front().mMainPara, 7));
    EXPECT_TRUE(find("btnGuajiFast"));
    EXPECT_GT(find("taskBtn")->to_world({0, 0}).y, low);
    EXPECT_TRUE(find("GetAnim")) << "the first reward for stages can be taken";

    auto& bar = dynamic_cast<LevelBar&>(*find("BatLvTOP"));
    const auto world_level = static_cast<int32_t>(get_battle_day_diff(1));
    for (const int32_t ahead : {0, 1}) {
        bar.show_difficulty({.mNextLv = world_level + ahead + 1, .mAddDif = 12, .mDaySvr = 1});
        EXPECT_EQ(text("difUp/txt"), ahead ? "12" : "");
    }
}

// What idling brings --------------------------------------------------------------------------------------------------

TEST_F(CampaignTest, IdleRewardsAreCollected) {
    enter_hall();
    const int64_t before = gold();
    tap("btnJinB");
    pass(0.5);  // the newest figures come into the open box
    EXPECT_EQ(text("QvOffBox/times").substr(0, 5), "03:00");
    servers.on([&](const GJMsgCSPick&) { return GJMsgSCPick{.mCode = 1}; });
    tap("QvOffBox/ok");
    pass(0.5);
    EXPECT_TRUE(find("QvOffBox")) << "refused: the player may try again";

    servers.answer_as_usual<GJMsgCSPick>();
    tap("QvOffBox/ok");
    pass(1);
    EXPECT_FALSE(find("QvOffBox"));
    EXPECT_GT(gold(), before);
    EXPECT_TRUE(get_battle_bag().mItmGJ->empty());
}

TEST_F(CampaignTest, TheShowOutlastsTheOtherTabsAndABreak) {
    enter_hall();
    for (const int32_t event : {ACT_DOUBLE_ID1, ACT_DOUBLE_ID2, ACT_DOUBLE_ID3})  // or the territory announces it
        LCSetUserCfgInt("first_" + std::to_string(event), get_server_day());
    for (const char* tab : {"cityBTN", "lordBTN", "advBTN", "guildBTN", "batBTN"}) choose_tab(tab);
    servers.trouble.gone = true;
    pass(5);
    ASSERT_TRUE(find("NetRecon"));
    servers.trouble.gone = false;
    pass(5);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(show_runs());
    EXPECT_EQ(count(OBJT_HERO), 5);
    tap("btnStart");
    EXPECT_EQ(fought_stage(), 96);
}

TEST_F(CampaignTest, TheBoxShowsWhatTheServerCounts) {
    enter_hall();
    GJMsgSCGet news{.mGjTime = 3725, .mCoinDay = 1439, .mHeroExDay = 1440, .mExDay = 2881};
    news.mItems = {{ITM_MY_GOLD, 5}, {999'999'999, 1}, {ITM_MY_GEMS, 2}};
    servers.on([&](const GJMsgCSGet&) { return news; });
    tap("btnJinB");
    pass(0.5);
    EXPECT_EQ(text("item1/txtIn") + text("item2/txtIn") + text("item3/txtIn"), "+0/分+1/分+2/分");
    EXPECT_EQ(text("QvOffBox/times").substr(0, 7), "01:02:0");
    EXPECT_EQ(dynamic_cast<List&>(*find("QvOffBox/list")).count(), 2) << "no table knows the third";
    EXPECT_FALSE(find("QvOffBox/tips"));

    news.mCoinDay = 4 * 1440;
    pass(11);
    EXPECT_EQ(text("item1/txtIn"), "+4/分") << "the server goes on counting while the box is open";

    news.mItems.clear();
    reconnect();
    tap("QvOffBox/times");  // a touch on the box doesn't close it
    EXPECT_TRUE(find("QvOffBox/tips"));
    tap("QvOffBox/close");
    EXPECT_FALSE(find("QvOffBox"));
}

TEST_F(CampaignTest, AFullChestOpensByItself) {
    servers.account.of<Idling>().since = now_seconds() - 3 * 86'400;
    enter_hall();
    pass(1);
    EXPECT_EQ(text("QvOffBox/times"), "24:00:00");
}

TEST_F(CampaignTest, AFullChestOpensAlsoWhenItsNewsComeLate) {
    servers.account.of<Idling>().since = now_seconds() - 3 * 86'400;
    servers.on([](const GJMsgCSGet&) {});
    enter_hall();
    EXPECT_EQ(dynamic_cast<Skeleton&>(*find("btnJinB")->children().front()).playing(), "shine_gold0");
    servers.answer_as_usual<GJMsgCSGet>();
    EXPECT_TRUE(wait_for("QvOffBox", 30)) << "the client asks again";
}

TEST_F(CampaignTest, FastIdleShowsWhatTheNextUseCosts) {
    FastMsgSCResu uses{.mMaxNum = 5, .mfreeN = 2};
    servers.on([&](const FastMsgCSReq&) { return uses; });
    enter_hall();
    struct {
        int32_t left;
        std::string caption, price;
    } const cases[] = {{5, "特权免费2次", ""}, {4, "特权免费1次", ""}, {3, "免费", ""},
                       {2, "使用", "20"},      {1, "使用", "40"},      {0, "获取更多次数", ""}};
    for (const auto& [left, caption, price] : cases) {
        uses.mRemainNum = left;
        tap("btnGuajiFast");
        EXPECT_EQ(text("Button_8/Label_11"), caption);
        EXPECT_EQ(text("Button_8/Label_10"), price);
        EXPECT_EQ(getRedDotState(RID_FAST_700001), left == 5);
        if (left > 0) tap("btn_close");
    }
    uses.mRemainNum = 1;
    events().raise(EVN_VIP_DATA);  // he has bought a level that brings more
    pass(0.5);
    EXPECT_EQ(text("Button_8/Label_11"), "使用");
}

TEST_F(CampaignTest, FastIdlesComeBackOverNight) {
    enter_hall();
    tap("btnGuajiFast");
    tap("Button_8");
    EXPECT_EQ(text("Button_8/Label_11"), "使用");
    EXPECT_FALSE(getRedDotState(RID_FAST_700001));
    pass_days(servers);
    pass(3);  // the server goes first
    EXPECT_EQ(text("Button_8/Label_11"), "免费");
    EXPECT_TRUE(getRedDotState(RID_FAST_700001));
    EXPECT_NE(text("timer"), "00:00:00");
}

TEST_F(CampaignTest, FastIdlesAreKnownBeforeTheirWindowHasAskedAndAfterItIsClosed) {
    without_mood();
    enter_hall();
    servers.trouble.late = 1;
    tap("btnGuajiFast");
    EXPECT_EQ(text("Button_8/Label_11"), "免费");
    tap("Button_8");
    tap_outside();
    ASSERT_FALSE(find("Button_8"));
    EXPECT_TRUE(wait_until([] { return !getRedDotState(RID_FAST_700001); }));
}

TEST_F(CampaignTest, FastIdleIsPaidForOneUseAtATime) {
    without_mood();
    servers.on([](const FastMsgCSReq&) { return FastMsgSCResu{.mRemainNum = 3, .mMaxNum = 5}; });
    servers.on([](const FastMsgCSUseReq&) {});
    enter_hall();
    const auto uses = [&] { return servers.count_asked(FastMsgCSUseReq::kId); };
    tap("btnGuajiFast");
    tap("Button_8");
    tap("Button_8");
    EXPECT_EQ(uses(), 1) << "the next one has another price";
    pass(7);  // a slow server
    EXPECT_TRUE(dimmed("Button_8"));
    tap("Button_8");
    EXPECT_EQ(uses(), 1);
    pass(4);  // there will be no answer, and the price is asked for
    tap("Button_8");
    EXPECT_EQ(uses(), 2);

    pass(12);
    ASSERT_TRUE(pay(servers, {{ITM_MY_GEMS, servers.account.items[ITM_MY_GEMS] - 39}}));
    pass(0.3);
    tap("Button_8");
    EXPECT_EQ(uses(), 2) << "one diamond short";
}
