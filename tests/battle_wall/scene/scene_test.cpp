#include "battle/wall/scene.h"

#include "app/in_battle.h"
#include "app/screen_saver.h"
#include "battle/course/battle_signs.h"
#include "battle/course/result.h"
#include "battle/course/statistics.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/slots.h"
#include "battle/world/world.h"
#include "common/hub/game_world.h"
#include "device/settings.h"
#include "player/change_bag.h"
#include "protocol/login.h"
#include "standin/bag.h"
#include "standin/battles.h"
#include "tables/battle_copy.h"
#include "tests/game_test.h"

namespace {

struct SceneTest : GameTest {
    static BattleWorld* world() {
        return GetBattleWorld("batMain") ? GetBattleWorld("batMain") : GetBattleWorld("batCpy");
    }

    void start_fight() {
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast"));
        wait_until([] { return !find("StartAni"); });
    }
    void decide(bool won) {
        world()->ntf_debug_finish(won);
        ASSERT_TRUE(wait_for(won ? "OverVictory" : "OverDefeat"));
        pass(2.1);
    }
    /// As it goes by itself, only faster.
    void fight_until(const char* screen) {
        world()->set_auto_mode(true);
        world()->set_fast_mode(14);
        ASSERT_TRUE(wait_for(screen, 25));
        pass(2.1);
    }

    /// The stand-in keeps what it is told of this type of battle.
    void note_reports(BattleCopy type) {
        on_battle(servers, type, {.over = [this](auto&, const BatMsgCSOver& end) { reports.push_back(end); }});
    }
    BattleEndCall note_end() {
        return [this](BattleOutcome result, auto&&...) { ends.push_back(result); };
    }
    void open_copy(int32_t copy, const char* folder = "terri/", BattleHost* host = nullptr) {
        ASSERT_TRUE(run_copy_battle({.mCopyID = copy, .mStageID = 7}, host, note_end(), folder));
        pass(0.6);
    }

    std::vector<BatMsgCSOver> reports;
    std::vector<BattleOutcome> ends;
};

using Outcomes = std::vector<BattleOutcome>;

}  // namespace

// The main stage ------------------------------------------------------------------------------------------------------

TEST_F(SceneTest, AStageIsWonAndTheNextOneFollowsByItself) {
    enter([&] { account.main_stage = 30; });
    const int64_t gold = owned(100001);
    start_fight();
    EXPECT_TRUE(is_battle_run());
    EXPECT_FALSE(find("btmBTN"));
    tap("btnFast");
    ASSERT_TRUE(wait_for("guard04/BaoQiAni", 30));
    tap("guard04");
    EXPECT_TRUE(wait_for("QvSklShow"));
    tap("btnAuto");
    EXPECT_EQ(LCGetUserCfgInt("FastMode"), 1);
    EXPECT_TRUE(world()->is_auto_mode());
    EXPECT_EQ(world()->sim().setup.coefficient,
              get_bat_main_data(31)->get_prop_coef(31, get_battle_bag().main_power()).mRndDif);

    fight_until("OverVictory");
    EXPECT_EQ(account.main_stage, 31);
    EXPECT_GT(owned(100001), gold);
    EXPECT_EQ(rows("prizes/list/#0"), 3);
    EXPECT_TRUE(find("OverTotal/item1/icnMvp"));
    EXPECT_NEAR(make_battle_out_inf(load_battle_inf().g_bat_inf).allPwr, get_battle_bag().main_power(), 1)
        << "the castle counts too";
    EXPECT_FALSE(world() || is_battle_run());

    tap("prizes/list/#0/#0");
    ASSERT_TRUE(sees("金币"));
    tap_outside();
    EXPECT_FALSE(sees("金币"));
    EXPECT_TRUE(find("OverVictory")) << "that touch has put the tip away, and nothing else";

    tap("ToNxt/click");
    pass(2);
    tap("dtBTN");
    pass(5);
    EXPECT_TRUE(find("PvEOut")) << "the countdown waits for who reads";
    go_back();
    ASSERT_TRUE(wait_until(world, 3.5));
    EXPECT_EQ(find_as<QvBatSCN>("QvBatSCN")->get_battle_arg().mBatTitle, "主线关卡   第 32 关");
}

TEST_F(SceneTest, TheNextStageWaitsForWhatElseHappens) {
    enter([&] { account.main_stage = 30; });
    start_fight();
    decide(true);
    stop_next_main_battle();
    tap("GoBtn");
    EXPECT_FALSE(world());
    start_fight();
    world()->ntf_debug_finish(true);
    ASSERT_TRUE(wait_for("GoBtn"));
    tap("GoBtn");  // while it still fades in
    EXPECT_TRUE(world()) << "a stop holds once";
}

TEST_F(SceneTest, AFullHeroWaitsForSomebodyToStrike) {
    enter();
    start_fight();
    Fighter& hero = *world()->sim().field.find(
        find_as<QvBatSCN>("QvBatSCN")->get_bat_ctrl().slots().heroes().front()->get_obj_id());
    hero.energy = hero.max_energy();
    for (int touches = 0; touches < 2; ++touches) tap("guard01");
    EXPECT_TRUE(find("guard01/ready"));
    EXPECT_EQ(toast(), "");
    world()->set_fast_mode(4);
    ASSERT_TRUE(wait_for("QvSklShow", 20));
    tap("guard01");
    EXPECT_EQ(toast(), "") << "he is striking";
    EXPECT_FALSE(find("guard01/ready"));
}

TEST_F(SceneTest, PauseReplayAndLeave) {
    without_mood();
    enter();
    note_reports(eBATTLE_COPY_MAIN);
    start_fight();
    tap("btnPause");
    const double paused = world()->get_run_time();
    pass(0.5);
    EXPECT_EQ(world()->get_run_time(), paused);
    tap("Continue");
    EXPECT_GT(world()->get_run_time(), paused);

    tap("btnPause");
    const double until = world()->get_run_time();
    NtfApplyKeyBackEvn();
    NtfApplyKeyBackEvn();
    confirm();
    EXPECT_EQ(box(), "") << "one question is enough";
    pass(0.5);
    EXPECT_EQ(world()->get_run_time(), until) << "the window still holds the battle";
    tap("Continue");
    NtfApplyKeyBackEvn();
    pass(0.5);
    EXPECT_LT(world()->get_run_time(), until + 0.4);
    confirm();

    tap("btnPause");
    tap("Replay");
    EXPECT_LT(world()->get_run_time(), 0.5);
    ASSERT_TRUE(wait_for("btnPause"));
    tap("btnPause");
    tap("Leave");
    pass(1);
    ASSERT_EQ(reports.size(), 1u) << "the replay keeps its number";
    EXPECT_EQ(reports[0].mVictory, BATTLE_RESULT_ERR);
    EXPECT_EQ(asked<BatMsgCSStart>(), 1);
    EXPECT_FALSE(world() || is_battle_result_open());
    EXPECT_EQ(get_battle_bag().mBatCount, 0);
    EXPECT_TRUE(find("btmBTN"));
    start_fight();
    EXPECT_EQ(find_as<QvBatSCN>("QvBatSCN")->get_battle_arg().mStageID, account.main_stage + 1);
}

TEST_F(SceneTest, ALoneHeroLosesAndIsToldHowToGrow) {
    enter([&] { account.main_stage = 499; });
    QvBatTeam& team = *change_battle_bag().get_main_bat_team();
    team.mHero = {*team.mHero.begin()}, team.mArmY = team.mBuild = team.mLead = {};
    start_fight();
    fight_until("OverDefeat");
    EXPECT_TRUE(sees("调整阵容"));
    EXPECT_FALSE(find("icnMvp") || find("ToNxt"));
    EXPECT_EQ(std::pair(get_battle_bag().get_main_cur_wave(), get_battle_bag().mBatCount), std::pair(499, 1));
    tap("ChTeam");
    EXPECT_FALSE(find("OverDefeat") || world());
    EXPECT_TRUE(find("changeMask")) << "he changes his line-up";
}

/// Only what he can pay for is said, and each row leads there.
TEST_F(SceneTest, ADefeatLeadsToWhatMakesStronger) {
    enter([&] { account.main_stage = 30; });
    const std::pair<const char*, const char*> ways[] = {{"UpLv", "btnLevelUp"}, {"UpEqp", "btn_yjzhuanbei"}};
    for (const auto& [row, there] : ways) {
        start_fight();
        decide(false);
        tap(row);
        EXPECT_TRUE(wait_for(there)) << row << describe_screen();
        go_back();
    }
    change_item(servers, ITM_MY_GOLD, -static_cast<int32_t>(account.items[ITM_MY_GOLD]));
    start_fight();
    decide(false);
    EXPECT_FALSE(find("UpLv"));
}

TEST_F(SceneTest, ANewcomerHasNoOptionsYet) {
    LCSetUserCfgInt("FastMode", 1);
    enter([&] { account.main_stage = 0; });
    start_fight();
    EXPECT_FALSE(find("btnPause"));
    tap("btnFast");
    EXPECT_EQ(toast(), "通关主线5关后解锁战斗加速");
    EXPECT_EQ(LCGetUserCfgInt("FastMode"), 0);
    EXPECT_TRUE(dimmed("btnAuto"));
    tap("btnAuto");
    EXPECT_EQ(toast(), "通关主线9关后解锁自动释放技能");
    EXPECT_FALSE(world()->is_auto_mode());
    decide(true);
    EXPECT_FALSE(find("ToNxt"));
}

TEST_F(SceneTest, AStageThatTheTablesLackGivesTheTabBack) {
    enter();
    table_of<MainBatCsv>().clear();
    tap("btnStart");
    EXPECT_EQ(toast(), "主关卡配置异常");
    EXPECT_FALSE(is_battle_run() || find("QvBatMain"));
    EXPECT_TRUE(find("btnStart"));
}

TEST_F(SceneTest, ALostReportLeavesTheGamePlayable) {
    enter();
    const int32_t passed = account.main_stage;
    servers.on([](const BatMsgCSOver&) {});
    start_fight();
    world()->ntf_debug_finish(true);
    ASSERT_TRUE(wait_until([] { return !is_battle_result_open(); }, 11));
    pass(0.5);
    EXPECT_EQ(toast(), "服务器暂未回应，战斗结果稍后更新");
    EXPECT_EQ(get_battle_bag().get_main_cur_wave(), passed);
    start_fight();
}

TEST_F(SceneTest, AVerdictThatComesLateCounts) {
    enter();
    const int32_t passed = account.main_stage;
    start_fight();
    servers.trouble.late = 12;
    world()->ntf_debug_finish(true);
    ASSERT_TRUE(wait_until([] { return !is_battle_result_open(); }, 11));
    EXPECT_TRUE(wait_until([&] { return get_battle_bag().get_main_cur_wave() == passed + 1; }, 15));
}

TEST_F(SceneTest, AServerThatClosesLetsTheBattleEnd) {
    enter();
    start_fight();
    servers.push(MsgRepeatAcSC{.mTypeOP = 1});
    pass(0.5);
    EXPECT_EQ(box(), "");
    world()->ntf_debug_finish(true);
    pass(4);
    EXPECT_EQ(box(), "服务器已停服维护, 请稍后再来");
}

TEST_F(SceneTest, AServerThatClosesLetsTheResultBeRead) {
    enter([&] { account.main_stage = 30; });
    start_fight();
    decide(true);
    tap("ToNxt/click");
    servers.push(MsgRepeatAcSC{.mTypeOP = 1});
    pass(2);
    EXPECT_EQ(box(), "");
    pass(5);  // it closes by itself, and no stage follows
    EXPECT_EQ(box(), "服务器已停服维护, 请稍后再来");
    EXPECT_FALSE(find("QvBatMain"));
}

TEST_F(SceneTest, AServerThatClosesBeforeTheFirstStepSaysSoAtOnce) {
    without_mood();
    enter();
    tap("btnStart");
    servers.push(MsgRepeatAcSC{.mTypeOP = 1});
    pass(2);
    EXPECT_EQ(box(), "服务器已停服维护, 请稍后再来");
}

// Copies --------------------------------------------------------------------------------------------------------------

TEST_F(SceneTest, ACopyIsLeftOnceAndFoughtOnce) {
    enter();
    note_reports(eBATTLE_COPY_TERR);
    open_copy(20701);
    tap("backBTN");
    EXPECT_EQ(ends, Outcomes{BATTLE_RESULT_ERR});
    EXPECT_FALSE(world() || asked<BatMsgCSStart>());
    EXPECT_TRUE(find("btmBTN"));

    open_copy(20701);
    start_fight();
    EXPECT_TRUE(find("tWall01"));
    EXPECT_FALSE(find("BatInf"));
    EXPECT_TRUE(wait_for("tWallHP"));
    fight_until("OverVictory");
    EXPECT_EQ(ends, (Outcomes{BATTLE_RESULT_ERR, BATTLE_RESULT_WIN}));
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(std::get<QvBatLordOverMsgArg>(reports[0].mOverArg).mLordID, 7);
    EXPECT_GT(reports[0].mKillNum, 0);
    EXPECT_FALSE(get_battle_bag().get_battle_team(BAT_KND_LORD)->is_send_lock());
    EXPECT_FALSE(world());
}

TEST_F(SceneTest, ACopyWaitsForItsOwnAnswer) {
    enter();
    open_copy(20102, "tower/");
    for (const auto& [slot, hero] : find_as<QvBatSCN>("QvBatSCN")->get_bat_ctrl().get_my_team().mHero)
        EXPECT_EQ(get_unit_data(hero.mCfgID)->get_unit_race(), 1);

    on_battle(servers, eBATTLE_COPY_TOWER, {.start = [](auto&) { return BATTLE_RET_LIMIT; }});
    tap("btnStart");
    EXPECT_EQ(toast(), "进入战斗失败，请稍后再试");

    servers.on([](const BatMsgCSStart&) { return BatMsgSCStart{.mBatUID = 1, .mIdOfSys = BAT_KND_YJ}; });
    tap("btnStart");
    tap("btnStart");
    tap("backBTN");
    EXPECT_EQ(asked<BatMsgCSStart>(), 2);
    EXPECT_TRUE(ends.empty() && !is_battle_run());
    pass(5);
    EXPECT_EQ(toast(), "进入战斗失败，请稍后再试");
    tap("backBTN");
    EXPECT_EQ(ends.size(), 1u);
}

TEST_F(SceneTest, ADragonIsFoughtAgainstTheClock) {
    enter();
    note_reports(eBATTLE_COPY_DRAGON);
    QvBatArg dragon = create_challenge_arg();
    dragon.mCopyID = 20601, dragon.mClockSec = 40, dragon.mRaceId = 2, dragon.mHurtAdd = 30;
    dragon.mBossCfg = "tables/boss/dragon1.csv", dragon.mBehvCfg = "tables/boss/dragon1_acts.csv";
    ASSERT_TRUE(run_challenge_battle(dragon, nullptr, note_end()));
    pass(0.6);
    start_fight();
    EXPECT_EQ(world()->sim().setup.favoured.race, 2);
    EXPECT_TRUE(wait_for("bossHP"));
    EXPECT_FALSE(find("BatInf/wave"));
    tap("btnPause");
    EXPECT_FALSE(find("Replay"));
    tap("Continue");
    world()->set_fast_mode(4);
    EXPECT_TRUE(wait_for("QvBatSCN/QvWaveMSG")) << "below every window";
    show_wave_warn_msg(*find("QvBatSCN"), "!");
    EXPECT_EQ(text("QvWaveMSG/msg"), "!") << "the next warning takes its place";

    fight_until("OverFinish");
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_GT(std::get<QvBatHarmOverMsgArg>(reports[0].mOverArg).mHarm, 0);
    EXPECT_EQ(ends, Outcomes{BATTLE_RESULT_END});
}

TEST_F(SceneTest, AnEndCallbackMayBeginTheNextBattle) {
    enter();
    const auto next = [&](auto&&...) { run_copy_battle({.mCopyID = 20702}, nullptr, note_end(), "terri/"); };
    ASSERT_TRUE(run_copy_battle({.mCopyID = 20701}, nullptr, next, "terri/"));
    pass(0.6);
    find_as<QvBatSCN>("QvBatSCN")->destroy_battle_model();
    pass(0.6);
    EXPECT_FALSE(get_battle_world()->visible());
    start_fight();
    decide(false);
    EXPECT_EQ(ends, Outcomes{BATTLE_RESULT_LOSE});
    tap_outside();
    EXPECT_TRUE(get_battle_world()->visible());
}

TEST_F(SceneTest, AHostMayRefuseTheReplayAndMayGoFirst) {
    struct Host final : BattleHost {
        bool click_replay_battle() override { return false; }
    };
    auto host = std::make_unique<Host>();
    enter();
    open_copy(20701, "terri/", host.get());
    start_fight();
    tap("btnPause");
    tap("Replay");
    EXPECT_EQ(toast(), "现在不能重新开始");
    host.reset();
    tap("Leave");
    EXPECT_TRUE(ends.empty());
    EXPECT_FALSE(world() || is_battle_run());
}

TEST_F(SceneTest, ACopyThatTheTablesLackOpensNothing) {
    enter();
    EXPECT_FALSE(run_copy_battle({.mCopyID = 1}, nullptr, note_end()));
    pass(0.1);
    EXPECT_EQ(toast(), "副本配置异常, 无法启动副本战斗");
    EXPECT_TRUE(ends.empty() && !world());
}
