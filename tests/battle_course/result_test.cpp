#include "battle/course/result.h"

#include <algorithm>

#include "app/layers.h"
#include "battle/course/results/next_stage.h"
#include "common/hub/game_world.h"
#include "common/popups/reward_window.h"
#include "hero/details.h"
#include "player/events.h"
#include "player/hand_downs.h"
#include "tests/game_test.h"

namespace {

std::vector<Reward> some_gold(size_t cells, int64_t mailed = 0) {
    return std::vector(cells, Reward{ItemDT{.mCfgID = 100001, .mCount = 10}, mailed});
}

void server_says(BattleOutcome outcome) { recv_sc_msg_3004({.mVictory = outcome}); }

struct ResultTest : GameTest {
    ResultTest() { enter(); }
    BattleResultSheet sheet(int32_t kind = BAT_KND_LORD) {
        return {.kind = kind, .mInfAll1 = QvBatOutSum(), .closed = [this](BattleOutcome shown) {
                    closed.push_back(shown);
                }};
    }
    void close_result() {
        pass(1.6);
        tap_outside();
    }
    std::vector<BattleOutcome> closed;
};

}  // namespace

TEST_F(ResultTest, VerdictSceneAndRewardsMayComeInAnyOrder) {
    std::string order = "psv";
    do {
        attach_data_to_qvbat_over(sheet());
        for (size_t i = 0; i < order.size(); ++i) {
            if (order[i] == 'p') show_qvbat_prize_items(some_gold(2));
            if (order[i] == 's') show_qvbat_over();
            if (order[i] == 'v') server_says(BATTLE_RESULT_WIN);
            EXPECT_EQ(find("OverVictory") != nullptr, i >= std::max(order.find('s'), order.find('v'))) << order;
        }
        EXPECT_EQ(rows("list/#0"), 2) << order;
        EXPECT_FALSE(is_reward_window_show());
        close_result();
    } while (std::ranges::next_permutation(order).found);
    EXPECT_EQ(closed.size(), 6u);
}

TEST_F(ResultTest, ABattleWithoutAScreenLeavesNothingToTheNext) {
    attach_data_to_qvbat_over(sheet());
    show_qvbat_over();
    show_qvbat_prize_items(some_gold(1));
    server_says(BATTLE_RESULT_ERR);
    EXPECT_FALSE(is_battle_result_open());
    EXPECT_TRUE(close_rewards());

    attach_data_to_qvbat_over(BattleResultSheet{.kind = BAT_KND_LORD});
    server_says(BATTLE_RESULT_LOSE);
    EXPECT_FALSE(find("OverDefeat")) << "its own scene hasn't played out";
    show_qvbat_over();
    tap_outside();
    EXPECT_TRUE(find("OverDefeat")) << "not before one has seen it";
    close_result();
    EXPECT_FALSE(find("OverDefeat"));
    EXPECT_TRUE(closed.empty());

    show_qvbat_prize_items(some_gold(1));
    EXPECT_TRUE(close_rewards());
}

TEST_F(ResultTest, WhoeverIsLedElsewhereHasClosedIt) {
    show_battle_result(sheet(), BATTLE_RESULT_WIN);
    close_windows_over_hall();
    EXPECT_EQ(closed, std::vector{BATTLE_RESULT_WIN});
    EXPECT_FALSE(is_battle_result_open());
}

TEST_F(ResultTest, ALevelUpDoesNotWaitForAScreenThatNeverComes) {
    attach_data_to_qvbat_over(std::nullopt);
    PLAY_LEVEL_UP.ask();
    pass(1);
    ASSERT_FALSE(find("lvAni"));
    server_says(BATTLE_RESULT_WIN);
    EXPECT_TRUE(wait_for("lvAni", 1));
}

TEST_F(ResultTest, RewardsStandInRowsOfFiveWithTheMailBelow) {
    show_battle_result(sheet(), BATTLE_RESULT_END);
    show_qvbat_prize_items(some_gold(7));
    EXPECT_EQ(std::pair(rows("list/#0"), rows("list/#1")), std::pair(5, 2));
    show_qvbat_prize_items(some_gold(1, 5));
    EXPECT_EQ(rows("OverFinish/list"), 4);
    EXPECT_EQ(text("list/#2"), "已达上限，请在邮件中领取");
}

TEST_F(ResultTest, TheNextStageWaitsWhileARewardIsReadAbout) {
    show_battle_result(sheet(BAT_KND_MAIN), BATTLE_RESULT_WIN);
    std::vector<Reward> prizes = some_gold(1);
    prizes.push_back({HeroDT{.mCfgID = 10101, .mColor = 3}});
    show_qvbat_prize_items(prizes);
    pass(2);
    tap("ToNxt/click");
    tap("OverVictory/list/#0/#0");
    pass(6);
    EXPECT_TRUE(find("ItemBaseTip") && find("OverVictory"));
    clear_tip_layer();
    tap("OverVictory/list/#0/#1");
    pass(6);
    EXPECT_TRUE(find("ScnRolePage") && closed.empty()) << "a hero has a window of his own";
    removeRoleDetailView();
    pass(5.5);
    EXPECT_EQ(closed.size(), 1u);
}

TEST_F(ResultTest, AnArenaShowsBothPlayers) {
    int ended = 0;
    const Subscription arena = events().on(PVP_BATTLE_END, [&] { ++ended; });
    BattleResultSheet duel = sheet(BAT_SKND_PvP1);
    duel.mInfAll2 = make_battle_out_inf(std::vector<QvBatInf>{{.mUnitID = 2001, .mComDmg = 77}});
    duel.hero_rows = false;
    attach_data_to_qvbat_over(duel);
    show_qvbat_players_info({.own = {.mScore = 990},
                             .other = {.mName = "邻居", .mDelScore = 12},
                             .heros = {{.hero = {10101}, .before = 3, .point = -5}}});
    show_qvbat_prize_items(some_gold(1));
    server_says(BATTLE_RESULT_LOSE);
    show_qvbat_over();
    pass(1);
    EXPECT_EQ(text("Panel_2/Label_4_1") + text("Panel_2_0/Label_4_1"), "(0)(+12)");
    EXPECT_EQ(text("ListView_15/#0/p1/Label_53"), "0(-5)");
    EXPECT_EQ(rows("ListView_15"), 2);

    tap("dtBTN");
    EXPECT_EQ(text("PlyRight/nick"), "邻居");
    tap("kinds/@领军");
    EXPECT_EQ(text("PlyRight/item1/outHarm"), "77");
    go_back();
    close_result();
    EXPECT_EQ(ended, 1);

    attach_data_to_qvbat_over(duel);
    server_says(BATTLE_RESULT_ERR);
    EXPECT_EQ(ended, 2) << "unseen, it is over all the same";
}

TEST_F(ResultTest, TheCountdownTellsItsHostOnce) {
    const std::pair<std::function<void()>, bool> cases[] = {{[] { pass(5.1); }, true},
                                                            {[] { tap_outside(); }, true},
                                                            {[] { tap("leave"); }, false},
                                                            {[] { events().raise(EVN_CLOSE_AUTO); }, false}};
    for (const auto& [act, go] : cases) {
        std::vector<bool> told;
        add_to_main_center(create_next_bat([&](bool next) { told.push_back(next); }));
        act();
        events().raise(EVN_CLOSE_AUTO);
        EXPECT_EQ(told, std::vector{go});
    }
}
