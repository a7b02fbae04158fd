#include "tables/events/draws.h"
#include "activity/events/draw_states.h"
#include "app/in_battle.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/hub/calendar.h"
#include "protocol/goddess.h"
#include "standin/deeds.h"
#include "tables/activity/ids.h"
#include "tests/activity/events/event_test.h"

namespace {

bool is_ticked(const std::string& cell) { return find_as<ItemNode>(cell)->getIsSelect(); }

TEST_F(EventTest, BlessingsReachAMilestone) {
    enter_during(ACT_NSZF_ID);
    set_owned(kBlessingCoin, 5);
    open_event(ACT_NSZF_ID);
    tap("Button_ten");
    EXPECT_EQ(toast(), "所需道具不足");
    EXPECT_TRUE(getRedDotState(RID_ACT_602272));

    tap("Button_gift");
    pass(0.4);
    for (const std::string gift : {"女神的问候", "一捧祝福币"}) {
        tap("ListView_1/?" + gift + "/Button_buy");
        EXPECT_TRUE(close_rewards());
    }
    go_back();
    EXPECT_FALSE(getRedDotState(RID_ACT_602272));
    for (const char* button : {"Button_one", "Button_ten"}) {
        tap(button);
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_EQ(text("Label_point"), "11");
    tap("item1/icon_bg");
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(is_ticked("item1/icon_bg"));
    EXPECT_FALSE(getRedDotState(RID_ACT_602271));

    for (const auto& [points, percent] : {std::pair{0, 0.f}, {20, 20.f}, {60, 50.f}, {150, 87.5f}, {900, 100.f}})
        EXPECT_FLOAT_EQ(goddess_bar_percent(points), percent);
}

TEST_F(EventTest, WhoIsThereWhenTheGoddessComesCanVisitHerAtOnce) {
    without_mood();  // whoever has waited for her too long has gone on
    enter();
    const int64_t begins = get_local_time() + 3;
    ASSERT_FALSE(is_in_its_time(ACT_NSZF_ID));
    const int before = asked<JexMsgActGoddessDataMsg>();
    servers.on([](const JexMsgActGoddessDataMsg&) { return JexMsgActGoddessDataMsgAck{REFUSED}; });
    set_act_time(ACT_NSZF_ID, [=] { return TimeWindow{begins, begins + 86'400}; });
    pass(65);
    EXPECT_GT(asked<JexMsgActGoddessDataMsg>(), before) << "within a minute: not all clients ask at once";
    open_event(ACT_NSZF_ID);
    EXPECT_EQ(toast(), "未达到参与 女神祝福 条件");
    servers.on([](const JexMsgActGoddessDataMsg&) { return JexMsgActGoddessDataMsgAck{}; });
    open_event(ACT_NSZF_ID);
    EXPECT_TRUE(find("Button_ten"));
}

TEST_F(EventTest, WhoLeavesTheGoddessEarlyStillSeesWhatSheGave) {
    enter_during(ACT_NSZF_ID);
    set_owned(kBlessingCoin, 3);
    for (const double late : {0, 2, 2}) {  // in her light, and before it
        open_event(ACT_NSZF_ID);
        servers.trouble.late = late;
        tap("Button_one");
        go_back();
        set_battle_run(owned(kBlessingCoin) == 1);
        pass(4);
        EXPECT_EQ(is_reward_window_show(), !is_battle_run());
        set_battle_run(false);
        EXPECT_TRUE(close_rewards());
    }
}

TEST_F(EventTest, AnOuterPrizeFreesTheInnerRing) {
    without_mood();  // the servers don't know of its spins
    constexpr int32_t kGoldKey = 108022;
    enter_during(ACT_TCZS_ID);
    open_event(ACT_TCZS_ID);
    pass(60);  // in the morning the window asks again
    const auto before = asked<JexMsgActTurntableDataMsg>();
    const auto spin_to = [&](int32_t index) {
        servers.on([index](const JexMsgActTurntableOpMsg& ask) {
            return JexMsgActTurntableOpMsgAck{0, ask.mOp, ask.mActID, index};
        });
        tap_twice("Image_click");
        EXPECT_TRUE(sit_out_show());
    };
    spin_to(26);
    EXPECT_TRUE(is_ticked("Image_in/icon5"));
    spin_to(42);
    EXPECT_FALSE(is_ticked("Image_in/icon5"));
    EXPECT_TRUE(is_ticked("Image_out/icon12"));
    EXPECT_EQ(asked<JexMsgActTurntableOpMsg>(), 2);
    EXPECT_EQ(asked<JexMsgActTurntableDataMsg>(), before);
    spin_to(31);  // the grand prize ends the round
    EXPECT_EQ(asked<JexMsgActTurntableDataMsg>(), before + 1);

    servers.answer_as_usual<JexMsgActTurntableOpMsg>();
    set_owned(kGoldKey, 0);
    tap("Image_click");
    pass(0.4);
    tap("ListView_1/#0/Button_buy");
    EXPECT_TRUE(close_rewards());
    go_back();
    tap("Image_click");
    EXPECT_TRUE(sit_out_show());
    EXPECT_EQ(owned(kGoldKey), 0);
    for (int reset = 0; reset < 2; ++reset) tap("Button_cz");
    EXPECT_TRUE(turntables().getActTurntableData(ACT_TCZS_ID)->mList.empty());
    EXPECT_TRUE(find("Image_suo"));
}

TEST_F(EventTest, TheTarotLaysANewBoardAfterTheTenthDraw) {
    enter_during(ACT_MYTL_ID);
    const ItemCount price = get_tarot_price();
    set_owned(price.mCfgID, 75);
    open_event(ACT_MYTL_ID);
    const int32_t today = tarot().getActTarotData()->mDay;
    EXPECT_TRUE(getRedDotState(RID_ACT_602333, today));
    tap("Button_more");
    pass(0.4);
    for (const char* row : {"ListView_1/#1/Button_get", "ListView_1/#0/Button_get"}) {  // a task, then the gift
        tap(row);
        EXPECT_TRUE(close_rewards());
    }
    EXPECT_FALSE(getRedDotState(RID_ACT_602333, today));
    did(servers, Deed::GoodsBought, 2);
    EXPECT_TRUE(wait_until([today] { return getRedDotState(RID_ACT_602333, today); }));
    go_back();
    ASSERT_EQ(owned(price.mCfgID), 10 * price.mCount);

    const auto ticks = [] {
        int count = 0;
        for (int place = 1; place <= 10; ++place) count += is_ticked("ActTarotView/icon" + std::to_string(place));
        return count;
    };
    const int32_t last_prize = find_as<ItemNode>("icon10")->getItemData().mCfgID;
    for (int draw = 1; draw <= 10; ++draw) {
        tap_twice("Button_zb");
        EXPECT_EQ(ticks(), draw - 1);
        ASSERT_TRUE(sit_out_show());
        EXPECT_EQ(ticks(), draw % 10);
    }
    EXPECT_NE(find_as<ItemNode>("icon10")->getItemData().mCfgID, last_prize);
    tap("Button_zb");
    EXPECT_EQ(toast(), "所需道具不足");
}

TEST_F(EventTest, TheTarotGoesOnWhereTheNextBoardComesOnlyWithItsFirstDraw) {
    enter_during(ACT_MYTL_ID);
    std::vector<TarotCard> board = tarot().getActTarotData()->mRewList;
    for (TarotCard& card : board) card.mState = 1;
    servers.on(
        [board](const JexMsgActTarotDataMsg&) { return JexMsgActTarotDataMsgAck{.mDay = 1, .mRewList = board}; });
    open_event(ACT_MYTL_ID);
    tap("Button_zb");
    EXPECT_TRUE(sit_out_show());
}

}  // namespace
