#include "standin/arena/arena.h"

#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "arena/score/views.h"
#include "battle/course/opponent.h"
#include "battle/course/result.h"
#include "battle/world/world.h"
#include "common/cells/chest.h"
#include "common/hub/hub.h"
#include "device/web_service.h"
#include "engine/check_box.h"
#include "engine/progress.h"
#include "player/battle_bag.h"
#include "protocol/battle.h"
#include "protocol/ranking.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/web.h"
#include "tables/arena/ids.h"
#include "tables/special_items.h"
#include "tests/game_test.h"

namespace {

struct ArenaTest : GameTest {
    NormalArena& arena = account.of<NormalArena>();
    ScoreArena& scored = account.of<ScoreArena>();

    void go_to(int32_t system, const std::function<void()>& prepare = {}) {
        enter(prepare);
        get_main_ctrl().open_window(system);  // on any day of the week
        ASSERT_TRUE(wait_for("ListView_1/#0"));
        tap("ListView_1/#0");
        pass(0.3);
    }

    /// From the placing to the result, which `look` may read, and back.
    static void fight(bool win, const std::function<void()>& look = {}) {
        ASSERT_TRUE(wait_for("btnStart"));
        pass(1);
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast"));
        pass(2);
        GetBattleWorld("BatPvP")->ntf_debug_finish(win);
        ASSERT_TRUE(wait_until(is_battle_result_open));
        pass(6);
        if (look) look();
        tap_outside();
        ASSERT_TRUE(wait_until([] { return !is_battle_result_open(); }));
        pass(1.5);
    }

    static RewardState chest(std::string_view name) { return find_as<BoxNode>(name)->state(); }
};

TEST_F(ArenaTest, APlayerAndARobotAreFought) {
    const WebService web(account);
    go_to(SID_SKILL);
    web_identity().report_url = web.address();
    web_identity().sign_key = WebService::sign_key();
    const std::string offered = text("ListView_32");
    tap("Button_39");
    EXPECT_NE(text("ListView_32"), offered);
    tap("Button_22");
    EXPECT_FALSE(find("ListView_32"));
    pass(1);
    tap("backBTN");
    ASSERT_TRUE(wait_for("ListView_32"));
    pass(1);

    const int32_t before = arena.ladder.score;
    tap("pItem1/Button_25");
    fight(true,
          [&] { EXPECT_TRUE(sees(arena.ladder.records.back().mTgName) && sees(std::to_string(arena.ladder.score))); });
    EXPECT_GT(arena.ladder.score, before);
    EXPECT_EQ(text("Panel_8/Label_14"), std::to_string(arena.ladder.score));
    EXPECT_TRUE(sees("今日免费挑战次数：2") && sees("8/30"));

    const int teams = asked<JxTeamGetReq>();
    const auto robot = std::ranges::find_if(arena_model().get_arePlayers(), &ArenaUser::mRobotId);
    tap("ListView_32/?" + robot->mName + "/Button_25");
    fight(false);
    EXPECT_GT(arena.ladder.records.back().mRobotId, 0);
    EXPECT_EQ(asked<JxTeamGetReq>(), teams);

    tap("Button_27");
    pass(0.5);
    EXPECT_TRUE(text("my_item").find(std::to_string(arena.ladder.score)) != std::string::npos);
    EXPECT_FALSE(sees("[S")) << "only strangers have their server before them";
    tap("tabs/@排行奖励");
    EXPECT_TRUE(wait_until([] { return sees("5-10"); }));
    tap_outside();

    tap("Button_23");
    pass(0.5);
    tap("ListView_10/#1/Button_17");
    EXPECT_EQ(text("Panel_34/outcome"), "胜利");
    EXPECT_TRUE(wait_for("Panel_34/row1/Label_hurt"));
    tap_outside();
    tap("ListView_10/#2/Button_17");  // a neighbour's attack, which only the server has seen
    EXPECT_TRUE(wait_for("Panel_34_0/row1/Label_hurt"));
    tap_outside();
    tap("ListView_10/#0/Button_18");  // a revenge fetches even a robot
    EXPECT_TRUE(wait_for("btnStart"));
    EXPECT_EQ(asked<JxMsgBatAgainReq>(), 1);
}

TEST_F(ArenaTest, TicketsAreBoughtAndBattlesSkippedAfterTheTenth) {
    go_to(SID_SKILL, [&] {
        arena.free_tries = 0, arena.joined = 9;
        account.items[ITEM_JJCOIN1] = 0, account.items[ITM_MY_GEMS] = 45;
    });
    EXPECT_TRUE(dimmed("pItem1/Button_25"));
    tap("pItem1/Button_25");
    EXPECT_EQ(toast(), "挑战次数已用完，请购买道具！");
    tap("CheckBox_39");
    EXPECT_EQ(toast(), "完成 1 次挑战方可勾选跳过战斗");
    EXPECT_FALSE(find_as<CheckBox>("CheckBox_39")->selected());
    for (int i = 0; i < 3; ++i) tap("tickets/btn_more"), confirm();
    EXPECT_EQ(toast(), "道具不足！");
    EXPECT_EQ(text("tickets/txt_count"), "2");
    EXPECT_FALSE(dimmed("pItem1/Button_25"));

    tap("pItem3/Button_25");
    fight(true);
    tap("CheckBox_39");
    servers.on([](const ArenCSJump&) {});  // a lost reply frees the screen again
    tap("pItem1/Button_25");
    pass(12);
    servers.answer_as_usual<ArenCSJump>();
    tap("pItem1/Button_25");
    EXPECT_EQ(arena.joined, 11);
    EXPECT_EQ(owned(ITEM_JJCOIN1), 0);
    EXPECT_FALSE(find("btnStart"));
}

TEST_F(ArenaTest, AChestStaysOpenUntilMonday) {
    go_to(SID_SKILL);
    EXPECT_EQ(chest("chest3"), REWARD_NOT_YET);
    tap("chest1");
    EXPECT_TRUE(close_rewards());
    servers.push(JxMsgArenaRst{.mWChalNum = 12});
    pass(0.1);
    EXPECT_EQ(chest("chest1"), REWARD_TAKEN);
    EXPECT_EQ(chest("chest2"), REWARD_READY);  // close beside it
    EXPECT_EQ(chest("chest3"), REWARD_READY);
    pass_days(servers, 7);
    pass(2);
    EXPECT_EQ(chest("chest1"), REWARD_NOT_YET);
}

TEST_F(ArenaTest, ThePlayerAndHisOpponentsHaveTheirPowersOnOneScale) {
    go_to(SID_SKILL);
    const int64_t own = get_battle_bag().get_main_power();
    EXPECT_EQ(account.power, own);
    EXPECT_EQ(text("Panel_8/Label_15"), duel_power_text(own));
    for (const ArenaUser& opponent : arena_model().get_arePlayers()) {
        EXPECT_EQ(opponent.mBatVal, find_person(account, opponent.mUid)->mPower);
        EXPECT_TRUE(opponent.mBatVal > own / 2 && opponent.mBatVal < own * 2) << opponent.mBatVal << " beside " << own;
    }
}

TEST_F(ArenaTest, AJumpPastTheEntryFindsTheTriesOfANewDayAndWhatAnAttackHasCost) {
    go_to(SID_SKILL, [&] { arena.free_tries = 0; });
    tap("btn_back");
    pass_days(servers);
    pass(2);
    open(BAT_KND_PvP1);
    EXPECT_TRUE(sees("今日免费挑战次数：3"));

    tap("btn_back");
    const int32_t before = arena.ladder.score;
    arena.attacks_due = 1;
    open(BAT_KND_PvP1);
    pass(1);
    EXPECT_NE(arena.ladder.score, before);
    EXPECT_TRUE(sees(std::to_string(arena.ladder.score)));
}

TEST_F(ArenaTest, AnAnswerThatWentDownWithTheLineComesAfterwards) {
    without_mood();
    enter();
    const std::pair<int32_t, const char*> pages[] = {
        {SID_SKILL, "今日免费挑战次数：3"}, {SID_SCORE, "青藤小满"}, {SID_CHAMPION, "当前赛季"}};
    for (const auto& [system, filled] : pages) {
        servers.trouble.silent = true;
        get_main_ctrl().open_window(system, 1);
        pass(0.5);
        EXPECT_FALSE(sees(filled)) << system;
        servers.trouble.silent = false;
        reconnect();
        EXPECT_TRUE(sees(filled)) << system;
    }
}

TEST_F(ArenaTest, WhoWaitsForMondaySeesTheNewSeason) {
    enter();
    get_main_ctrl().open_window(SID_SKILL);
    ASSERT_TRUE(wait_for("ListView_1/#0"));
    const std::string played = text("txtNd2/txtVal");
    pass_days(servers, 7);
    pass(3);
    EXPECT_NE(text("txtNd2/txtVal"), played);
    EXPECT_EQ(text("txtNd2/txtVal"), "0/30");

    get_main_ctrl().open_window(SID_SCORE, 1);
    pass(1);
    pass_days(servers, 7);
    pass(3);
    EXPECT_NE(text("timeVal"), "00:00:00");
}

TEST_F(ArenaTest, WhoWaitsForHisOpponentIsTold) {
    without_mood();
    go_to(SID_SKILL);
    servers.trouble.late = 3;
    tap("pItem1/Button_25");
    pass(1);
    EXPECT_TRUE(sees("请稍候"));
    EXPECT_TRUE(wait_for("btnStart", 8));
    EXPECT_FALSE(sees("请稍候"));
}

TEST_F(ArenaTest, OnlyTheAwaitedTeamIsFought) {
    without_mood();
    enter();
    open(BAT_KND_PvP1);  // past the entry
    servers.on([](const JxTeamGetReq&) {});
    tap("pItem1/Button_25");
    QvPlayerTeam late;
    late.mPlyID = kFirstNeighbour, late.mCurKind = BAT_KND_PvP1;
    events().raise(PVP_TEAM_EVENT, late);
    pass(0.5);
    EXPECT_FALSE(find("btnStart"));
    late.mPlyID = arena_model().get_arePlayers().front().mUid;
    late.mCurKind = 0;  // whatever the server calls this arena
    events().raise(PVP_TEAM_EVENT, late);
    EXPECT_TRUE(wait_for("btnStart"));
}

TEST_F(ArenaTest, TheScoreArenaMatchesAndPaysItsStages) {
    go_to(SID_SCORE);
    const int32_t before = scored.ladder.score;
    tap("match");
    EXPECT_TRUE(sees("???"));
    fight(true, [&] { EXPECT_TRUE(sees(getScoreStageName(scored.ladder.score))); });
    EXPECT_GT(scored.ladder.score, before);
    EXPECT_EQ(text("ProgressBar_52"),
              std::to_string(scored.ladder.score - stage_span(scored.ladder.score).begin) + "/100");
    EXPECT_GT(scored.team_score, 0);

    tap("report");
    EXPECT_EQ(text("ListView_10/#0/Label_12"), std::to_string(scored.ladder.score - before));
    tap_outside();
    tap("rank");
    EXPECT_TRUE(wait_for("my_item/Label_level"));
    tap("tabs/@排行奖励");
    ASSERT_TRUE(wait_for("Panel_reward/@51-100"));
    EXPECT_EQ(find("Panel_reward/@51-100")->scale().x, 1) << "its font is small enough";
    tap_outside();
    tap("heroScBtn");
    EXPECT_TRUE(wait_for("ListView_27/#0/cell1/Image_25"));
    tap_outside();
    tap("Button_60");
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(scored.claimed.contains(105));
}

TEST_F(ArenaTest, AStagePaysAlsoWhereThePointsAreToldAfterWhatHasBeenTaken) {
    enter();
    createArenaStageAward();
    pass(0.5);
    score_model().sendBriefReq();
    pass(0.5);
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
}

TEST_F(ArenaTest, AStageThatAnotherDeviceHasTakenIsTakenAfterARefusal) {
    enter();
    score_model().sendBriefReq(), createArenaStageAward(), pass(0.5);
    scored.claimed.insert(105);
    tap("ListView/#0/Button_get"), pass(1);
    EXPECT_EQ(score_model().getStageAwardSt().at(105), REWARD_TAKEN);
}

TEST_F(ArenaTest, TheTopStageHasAFullBarAndNoNumeral) {
    go_to(SID_SCORE, [&] { scored.ladder.score = 9'000; });
    EXPECT_EQ(text("lvTip"), "王者");
    EXPECT_EQ(find_as<Progress>("ProgressBar_52/bar")->percent(), 100);
}

TEST_F(ArenaTest, AVacantPlaceHasNoScore) {
    enter();
    servers.on([](const JxMsgSCPVPReq&) { return JxMsgSCPVPRst{.mPlayers = {{7, 0, "独行客", "", "", 0, 90}}}; });
    servers.on([](const JexMsgRankDetailDataMsg& ask) {
        return JexMsgRankDetailDataMsgAck{.mType = ask.mType, .mRankItem = {{0, 7, 90, "独行客"}}, .mState = LIST_LAST};
    });
    get_main_ctrl().open_window(SID_SCORE, 1);
    pass(1);
    EXPECT_EQ(text("top/Image_1"), "独行客|90");
    EXPECT_EQ(text("top/Image_2"), "虚位以待");
    for (const int32_t arena : {BAT_KND_PvP1, BAT_SKND_PvP1}) {
        createArenaRankView(arena, RankPage::RANK);
        pass(1);
        EXPECT_EQ(text("Panel_rand/rows/#1"), "虚位以待") << arena;
    }
}

TEST_F(ArenaTest, ASilentServerEndsTheSearch) {
    without_mood();
    go_to(SID_SCORE);
    servers.on([](const JxTeamGetReq&) {});
    tap("match");
    EXPECT_TRUE(wait_until([] { return toast() == "匹配失败"; }, 12));
    EXPECT_FALSE(find("Image_1/Label_18"));

    servers.on([](const JxMsgSCMacthReq&) {});
    tap("match");
    tap_outside();
    EXPECT_TRUE(sees("???"));
    pass(5);
    tap_outside();
    EXPECT_EQ(toast(), "匹配失败");
}

}  // namespace
