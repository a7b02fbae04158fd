#include "arena/champion/model.h"
#include "battle/world/object.h"
#include "battle/world/world.h"
#include "common/hub/hub.h"
#include "common/hub/likes.h"
#include "standin/arena/arena.h"
#include "standin/arena/ladder.h"
#include "standin/neighbours.h"
#include "standin/resets.h"
#include "tables/arena/ids.h"
#include "tests/game_test.h"

namespace {

struct ChampionTest : GameTest {
    Tournament& cup = account.of<Tournament>();

    void come_at(int32_t phase) {
        enter([&] { cup.first_phase = phase; });
        get_main_ctrl().open_window(SID_CHAMPION);  // on any day of the week
        pass(0.5);
    }
    void pass_minutes(int minutes) {
        pass_time(servers, minutes * 60);
        pass(1.5);
    }
};

TEST_F(ChampionTest, BeforeTheSeasonThereAreLikesAndACountdown) {
    come_at(0);
    EXPECT_TRUE(sees("当前赛季：未开始") && sees("上届排名：9") && sees("(剩余2天"));
    for (int i = 0; i < 4; ++i) tap("Panel_rankItem1/Button_good");
    EXPECT_EQ(toast(), "今日点赞次数已用完！");
    EXPECT_EQ(text("Panel_rankItem1/Label_likeNum"), "131");
    EXPECT_FALSE(find("Panel_rankItem2/NdRed"));
    pass_days(servers);
    pass(2);
    EXPECT_EQ(CHAMPION_LIKES_LEFT.ask(), 3);

    tap("Button_team");
    pass(1);
    tap("backBTN");
    ASSERT_TRUE(wait_for("Button_enter"));
    pass(1);
    tap("Button_enter");
    EXPECT_EQ(text("unopened/Label_txt1"), "尚未开始");
    tap("Button_goArena");
    EXPECT_TRUE(find("ListView_1"));
    EXPECT_FALSE(find("Button_enter"));
}

TEST_F(ChampionTest, ABetIsPlacedAndSettledAndTheSeasonEnds) {
    come_at(6);
    tap("Button_enter");
    tap("tabs/@竞猜");
    tap("Button_right");
    pass_minutes(30);
    tap("Button_bet");
    EXPECT_EQ(toast(), "已过了竞猜时间！");
    EXPECT_TRUE(dimmed("Button_right"));
    pass_minutes(10);
    EXPECT_FALSE(find("Button_bet"));  // it was about the last round's match

    tap("Button_right");
    for (const char* step : {"Button_subOne", "Button_subOne", "Button_addOne"}) tap(step);
    EXPECT_EQ(text("Label_select"), "990");
    tap("Button_bet");
    EXPECT_TRUE(find("Button_right/Label_support") && !find("Button_left/Label_support"));
    EXPECT_EQ(champion_model().bet_coins(), 510);

    pass_minutes(40);
    const bool right = cup.bets.back().mRwd == BET_RIGHT;
    EXPECT_EQ(text("Label_result"), right ? "竞猜成功，赢得990竞猜币" : "竞猜失败，返还198竞猜币");
    tap_outside();
    ASSERT_TRUE(wait_for("Image_finish")) << "one after the other";
    tap_outside();
    tap("Button_myGuess");
    EXPECT_EQ(text("Label_propNum"), right ? "+990" : "-792");
    tap_outside();

    tap("tabs/@64强赛");
    EXPECT_EQ(text("Label_bigGroup"), "八强决赛");
    tap("Panel_item15/player");
    ASSERT_TRUE(wait_for("backBTN"));
    BattleWorld& world = *GetBattleWorld("BatPvP");
    EXPECT_TRUE(std::ranges::any_of(world.sim().field.fighters, [&](const Fighter& one) {
        const BattleObj* object = world.get_battle_obj(one.id);
        return object && object->is_unit_kind(OBJT_BUILD);
    }));
}

TEST_F(ChampionTest, WhoseBetStandsThoughItsAnswerWasLostIsntAskedForMore) {
    come_at(2);
    tap("Button_enter");
    tap("tabs/@竞猜");
    tap("Button_right");
    const int32_t match = champion_model().state().mGuessPkId;
    cup.bets.push_back({.mPkId = match, .mGuessWiner = champion_model().getPkDataById(match)->mPlayerB});
    ASSERT_TRUE(find("Button_bet"));
    reconnect();
    EXPECT_FALSE(find("Button_bet"));
}

TEST_F(ChampionTest, WhoeverIsFasterThanTheSeasonsNewsSeesTheMatchesAllTheSame) {
    without_mood();
    enter([&] { begin_tournament(servers, 6); });
    servers.trouble.late = 1;
    get_main_ctrl().open_window(SID_CHAMPION), pass(0.3);
    tap("Button_enter"), tap("tabs/@64强赛"), pass(3);
    EXPECT_TRUE(find("Panel_item1/player"));
}

TEST_F(ChampionTest, ThePlayerFightsWithTheFormationThatHeHasSaved) {
    come_at(0);
    tap("Button_team");
    pass(1);
    const size_t heroes = own_team(account, BAT_PvP_CHAP).heroes.size();
    tap("list/hero_" + std::to_string(account.heroes.front().mLogicId));
    tap("btnSave");
    pass(1);
    EXPECT_EQ(own_team(account, BAT_PvP_CHAP).heroes.size(), heroes - 1);
}

TEST_F(ChampionTest, EveryListAndWindowTellsOfTheSeason) {
    cup.favourites_win = true;
    come_at(3);
    const std::string best = neighbours(account).front().mStrNick;
    const auto look = [](std::string_view button, const std::string& words) {
        tap(button), pass(0.5);
        EXPECT_TRUE(sees(words)) << button;
        tap_outside();
    };
    look("btn_help", "我的竞技场排名");
    tap("Button_enter");
    look("Button_report", "32强赛");
    look("Button_rank", "晋级赛胜6场");
    tap("Button_rank");
    servers.push(JexMsg_S2C_1138{0, {{11, 6, 1}, {12, 5, 2}, {13, 4, 3}, {14, 3, 4}}}), pass(0.3);
    EXPECT_FALSE(sees("虚位以待")) << "nobody is missing in last season's";
    tap_outside();
    look("Button_reward", "33-64");
    tap("tabs/@64强赛");
    EXPECT_TRUE(sees(best));
    look("Button_result1", "比赛结果");
    tap("Button_right");
    EXPECT_EQ(text("Label_bigGroup"), "第2组");

    get_main_ctrl().open_window(SID_KING);
    pass(0.5);
    EXPECT_TRUE(sees("跨服争霸"));
    tap("btn_back");
    EXPECT_FALSE(sees("跨服争霸"));
}

TEST_F(ChampionTest, ALineUpThatComesTooLateOpensNothing) {
    come_at(6);
    tap("Button_enter"), tap("tabs/@64强赛");
    servers.trouble.late = 6;
    tap("Panel_item1/player"), pass(1);
    EXPECT_TRUE(sees("请稍候"));
    pass(7);
    EXPECT_FALSE(GetBattleWorld("BatPvP") || sees("请稍候"));
}

TEST_F(ChampionTest, RepliesThatOverlapLeaveTheBracketInPlace) {
    enter();
    const ChampionModel& model = champion_model();
    const auto match = [](int32_t id, int64_t winner = 0) { return ChampionMatch{.mPkId = id, .mWiner = winner}; };
    servers.push(JexMsg_S2C_1136{0, {match(11), match(3)}, 0});
    servers.push(JexMsg_S2C_1136{0, {match(3, 7), match(27)}, 1});
    servers.push(JexMsg_S2C_1138{0, {{account.role_id, 4, 3}}});
    pass(0.1);
    ASSERT_EQ(model.getPkListByGroup(3, false).size(), 2u);  // 19 is missing
    EXPECT_EQ(model.getPkDataById(3)->mWiner, 7);
    EXPECT_EQ(model.own_rank().mWinTime, 4);

    servers.push(JexMsg_S2C_1138{0, {{42, 6, 1}}});
    pass(0.1);
    EXPECT_EQ(model.own_rank().mRankNum, 0);
}

}  // namespace
