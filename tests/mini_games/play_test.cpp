#include "common/popups/in_turn.h"
#include "mini_games/game_data.h"
#include "protocol/point.h"
#include "standin/mini_games/cards.h"
#include "standin/resets.h"
#include "tables/illu.h"
#include "tables/mini_games/ids.h"
#include "tests/game_test.h"
#include "tests/mini_games/player.h"
#include "tests/morning.h"

namespace {

using namespace game_player;

constexpr int32_t kGems = 100002, kUnclaimed = 680004;

struct MiniGamesTest : GameTest {
    void start(MiniGame game) {
        ASSERT_TRUE(open(SID_MYGAME, game));
        ASSERT_TRUE(wait_for("Button_challenge"));
        tap("Button_challenge");
    }
    int32_t points(MiniGame game) { return account.of<MiniGames>().games[game].mIlluPoints; }

    /// Waits for the result, touches it away, and tells the points that the play has brought.
    int32_t touch_result_away() {
        EXPECT_TRUE(wait_for("LandGameGet", 30));
        if (find("LandGameGet/new")) pass(2.1), tap_outside();
        pass(2.1);
        const std::string line = text("ListView_52/Label_score");
        tap_outside();
        EXPECT_FALSE(find("LandGameGet"));
        return std::stoi(line.substr(std::string("获得积分：").size()));
    }
    /// The same, and the game is gone with it.
    int32_t close_result() {
        const int32_t points = touch_result_away();
        EXPECT_FALSE(find("Button_back"));
        return points;
    }
};

TEST_F(MiniGamesTest, TheTubCatchesCardsAndBombsCostPoints) {
    enter();
    start(GT_DROP);
    pass(3);
    while (meet_next(true, false) && !find("LandGameGet")) {
    }
    const int32_t well = close_result();

    start(GT_DROP);
    pass(3);
    while (meet_next(false, true) && !find("LandGameGet")) {
    }
    EXPECT_EQ(close_result(), 0);
    EXPECT_GE(well, 60);
    EXPECT_EQ(asked<JexMygameCulScore>(), 2);
}

TEST_F(MiniGamesTest, NothingOpensByItselfWhileHePlays) {
    enter();
    start(GT_DROP);
    bool opened = false;
    open_in_turn(Unasked::Result, "news", [&] { opened = true; });
    pass(3);
    EXPECT_FALSE(opened);
    tap("Button_back"), pass(1);
    EXPECT_TRUE(opened);
}

TEST_F(MiniGamesTest, TheFindScoresTwentyLessTheCardsTurned) {
    enter();
    start(GT_FIND);
    const std::vector<Node*> target = find_cards(true), others = find_cards(false);
    ASSERT_EQ(target.size(), 1u);
    const int32_t card = find("Panel_show/card")->extra_tag();
    EXPECT_FALSE(get_game_data_mgr().getIlluDataWithId(card));
    tap("Button_began");
    tap(*target[0]);  // during the shuffle
    pass(2);
    for (const size_t wrong : {0u, 1u, 1u, 2u}) tap(*others[wrong]);
    EXPECT_EQ(text("Label_step"), "步数：3");
    tap(*target[0]);
    ASSERT_TRUE(wait_for("LandGameGet/new"));
    tap_outside();  // too early
    EXPECT_EQ(text("new/Label_name"), get_illu_cfg(card)->mIlluName);
    EXPECT_EQ(close_result(), 160);
    EXPECT_EQ(get_game_data_mgr().getIlluDataWithId(card)->mIlluNum, 1);
}

TEST_F(MiniGamesTest, ARightFrameScoresAndDealsAnewAndTheLastOneCountsUnconfirmed) {
    enter();
    start(GT_FRAME);
    EXPECT_FALSE(find("Panel_frame/deal"));
    pass(6.5);
    lay_frame(false);
    tap("Button_sure");
    EXPECT_EQ(toast(), "选择错误");
    for (int i = 0; i < 3; ++i) {
        lay_frame(true);
        tap("Button_sure");
        pass(0.5);
    }
    EXPECT_EQ(text("FrameGame/Label_score"), "120");
    lay_frame(true);
    EXPECT_EQ(close_result(), 160);
    EXPECT_EQ(asked<JexMygameCulScore>(), 1);
}

TEST_F(MiniGamesTest, LeavingSettlesNothing) {
    enter();
    start(GT_FRAME);
    pass(7);
    tap("Button_back");
    cancel();
    ASSERT_TRUE(find("FrameGame"));
    tap("Button_back");
    confirm();
    pass(30);
    EXPECT_FALSE(find("FrameGame"));
    EXPECT_EQ(asked<JexMygameCulScore>(), 0);
}

TEST_F(MiniGamesTest, APlayWithoutAResultSaysSoAndCanBeLeft) {
    without_mood();
    enter();
    start(GT_FIND);
    servers.trouble.silent = true;
    tap(*find_cards(true)[0]);
    pass(5);
    EXPECT_EQ(toast(), "成绩未能确认，请检查网络");
    tap("Button_back");
    EXPECT_FALSE(find("FindGame"));

    servers.trouble.silent = false;
    start(GT_FIND);
    servers.push(JexIlluResultMsgAck{.mPoints = 190});  // of the play before
    touch_result_away();
    EXPECT_TRUE(find("FindGame"));
}

TEST_F(MiniGamesTest, AShotWithoutAResultCanBeLeftAndHasNoSecond) {
    without_mood();
    enter();
    start(GT_TTXI);
    pass(7.1);
    tap("fire");
    ASSERT_TRUE(wait_until([&] { return text("Image_clockBg/Label_20") == "0"; }, 60));
    servers.trouble.silent = true;
    ASSERT_TRUE(wait_until([&] { return toast() == "成绩未能确认，请检查网络"; }, 10));
    tap("fire");
    EXPECT_EQ(toast(), "今日次数已用完");
    tap("Button_back");
    EXPECT_FALSE(find("TTXiJoyScene"));
}

TEST_F(MiniGamesTest, AnEarlyShotFliesLongerThanOneThatTheCountdownFires) {
    const auto seconds_left = [&] { return std::stoi(text("Image_clockBg/Label_20")); };
    enter();
    start(GT_TTXI);
    tap("fire");  // before the start
    pass(7);
    EXPECT_EQ(text("Label_times"), "1");
    const int whole = seconds_left();
    tap("fire");
    EXPECT_EQ(text("Label_times"), "0");
    EXPECT_TRUE(wait_for("Panel_21/lit", whole));
    EXPECT_GT(close_result(), 0);

    start(GT_TTXI);
    pass(7 + 8);
    EXPECT_EQ(text("Label_times"), "0");
    EXPECT_NEAR(seconds_left(), whole - 8, 1);
    close_result();
    EXPECT_EQ(asked<JexMygameCulScore>(), 2);
}

TEST_F(MiniGamesTest, AfterTheDaysPrizesComesCappedGoldUntilTheNextDay) {
    enter([&] {
        account.of<MiniGames>().games[GT_FIND].mDayCalc = 5;
        account.of<MiniGames>().week_gold = 499000;
    });
    start(GT_FIND);
    tap(*find_cards(true)[0]);
    EXPECT_EQ(close_result(), 190);
    open(SID_MYGAME, GT_FIND);
    EXPECT_EQ(text("Label_goldTips1/Label_goldValue"), "1000/100000");
    EXPECT_EQ(text("Label_goldTips2/Label_goldValue"), "500000/500000");
    pass(0.5);
    tap_outside();

    pass_days(servers, 1);
    ASSERT_TRUE(wait_until([] { return get_game_data_mgr().getItemData(GT_FIND)->mDayCalc == 0; }, kMorning));
    open(SID_MYGAME, GT_FIND);
    EXPECT_FALSE(find("Label_goldTips1"));
    EXPECT_EQ(rows("ListView_27"), 1);
}

TEST_F(MiniGamesTest, AGameWithTooFewCardsSaysSo) {
    enter();
    table_of<GameIlluCsv>().load_text("IlluId,IlluType,IlluRes\n1,3,card_1\n2,3,card_2\n");
    start(GT_FRAME);
    EXPECT_NE(toast(), "");
    EXPECT_FALSE(find("FrameGame"));
}

TEST_F(MiniGamesTest, TheAlbumPaysForACardOnceInWhicheverOrderTheRepliesCome) {
    enter();
    open(SID_MYGAME);
    for (const bool change_first : {false, true}) {
        account.of<CardBox>().tells_change_first = change_first;
        tap(change_first ? "Panel_btn/@框一框" : "Panel_btn/@弹一弹");
        const int64_t gems = owned(kGems);
        tap("Panel_1/ListView_41/#3");
        EXPECT_TRUE(close_rewards());
        EXPECT_EQ(owned(kGems), gems + 10);
        EXPECT_FALSE(find("Image_lockBg"));
    }
    tap("Panel_btn/@弹一弹");
    tap("Panel_1/ListView_41/#3");
    EXPECT_EQ(text("Label_title_1"), get_illu_cfg(kUnclaimed)->mIlluName);
    tap_outside();
    tap("Panel_1/ListView_41/#4");
    EXPECT_EQ(text("Label_title_1"), "???");
    EXPECT_EQ(asked<JexGetRwdMsg>(), 2);
}

TEST_F(MiniGamesTest, AChestOfTheAlbumOpensOnce) {
    enter();
    open(SID_MYGAME);
    tap("Panel_btn/@总进度");
    const int64_t gems = owned(kGems);
    tap("Image_all/chest");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(kGems), gems + 50);
    EXPECT_EQ(text("Image_all/Image_pbBg1"), "16/20");
    tap("Image_all/chest");
    EXPECT_EQ(servers.count_asked(AWARD_SEND), 1);
}

}  // namespace
