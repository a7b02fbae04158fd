#include "app/countdown.h"
#include "app/root_node.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/hub/new_day.h"
#include "engine/label.h"
#include "protocol/mall.h"
#include "protocol/small_activities.h"
#include "purchase/pack_shelf.h"
#include "standin/resets.h"
#include "tables/item_kinds.h"
#include "tests/paying_test.h"

namespace {

List& show_empty_list() {
    auto list = make_node<List>();
    list->set_name("pieces");
    list->set_size({960, 1400});
    return *show_view(Layer::Main, std::move(list));
}

}  // namespace

TEST_F(GameTest, TheNewDayComesOnceAlsoWhenItsSecondIsMissed) {
    without_mood();
    enter();
    int days = 0;
    const Subscription heard = events().on(EVN_NEW_DAY, [&] { ++days; });
    pass_time(servers, daily_reset_in() - 2);
    pass(1);
    EXPECT_EQ(days, 0);
    pass(5);
    EXPECT_EQ(days, 1);
    pass_time(servers, 3 * 86'400 + 777);
    pass(2);
    EXPECT_EQ(days, 2);
    pass_time(servers, daily_reset_in() + 86'400 - 60);  // he wakes a minute before the next one
    pass(2);
    EXPECT_EQ(days, 3);
    pass(65);
    EXPECT_EQ(days, 4);
}

TEST_F(GameTest, TheServerSaysWhenItsDayBeginsButNotTwiceAnHour) {
    without_mood();
    enter();
    int days = 0;
    const Subscription heard = events().on(EVN_NEW_DAY, [&] { ++days; });
    int32_t countdown = 0;
    servers.on([&](const MsgCSDayBUY&) { return MsgSCDayBUY{.mRefTM = countdown}; });
    for (const auto& [told, begun] : {std::pair{0, 0}, {1, 0}, {59, 0}, {70, 1}}) {
        countdown = told, days = 0;
        const int questions = asked<MsgCSDayBUY>();
        JexSendMsgToS(MsgCSDayBUY{});
        pass(240);
        EXPECT_EQ(days, begun) << told;
        EXPECT_LE(asked<MsgCSDayBUY>(), questions + 5) << told;
    }
    for (const int64_t passed : {69, 67}) {  // the clock here may be a little behind
        countdown = 70;
        pass_time(servers, 7'200), JexSendMsgToS(MsgCSDayBUY{}), pass(1);
        countdown = 86'400, days = 0;
        pass_time(servers, passed), JexSendMsgToS(MsgCSDayBUY{}), pass(5);
        EXPECT_EQ(days, 1) << "it has told of the next one before this one was noticed, after " << passed;
    }
    pass(180), pass_time(servers, daily_reset_in() + 3), pass(1);
    EXPECT_EQ(days, 1) << "this is only the device's morning";
    for (int swing = 0; swing < 5; ++swing) pass_time(servers, 86'400 - 10), pass(0.3), pass_time(servers, -86'390);
    EXPECT_EQ(days, 2) << "the server's clock isn't sure";
}

TEST_F(GameTest, ACountdownEndsOnceAndMayStartTheNext) {
    Label& label = *show_view(Layer::Main, make_node<Label>());
    int ends = 0;
    const auto again = [&] {
        ++ends;
        count_down(label, {get_local_time() + 3'600, shop_time_text, [&] { ++ends; }});
    };
    count_down(label, {.end = get_local_time() - 1, .at_zero = again});
    pass(2);
    EXPECT_EQ(ends, 0) << "it had passed already";
    count_down(label, {.end = get_local_time() + 2, .at_zero = again});
    EXPECT_TRUE(hands::wait_until([&] { return ends > 0; }));
    EXPECT_EQ(label.text(), "00:59:59");
    pass(3);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(shop_time_text(86'400 + 31), "24:00:30");
    EXPECT_EQ(shop_time_text(86'400 + 62), "1天后");
}

TEST_F(GameTest, TiersAreSortedAndClaimedByTheirIds) {
    enter();
    TierList tiers(show_empty_list());
    std::vector<int32_t> claimed, gone_to;
    tiers.on_claim(JexMsgVipGetRewMsg::kId, [&](int32_t id) { claimed.push_back(id); });
    tiers.on_go([&](int32_t id) { gone_to.push_back(id); });
    const auto rewards = as_rewards({{ITM_MY_GEMS, 5}});
    tiers.show({{1, "甲", rewards, {}, Claim::Taken},
                {2, "乙", rewards, Tier::Way{1, 3}, Claim::Go},
                {3, "丙", rewards, Tier::Way{9, 3}, Claim::Ready}});
    pass(0.5);
    EXPECT_EQ(text("pieces/#0/txt_bar"), "3/3");
    for (const char* row : {"#0", "#0", "#1", "#2"}) tap("pieces/" + std::string(row) + "/Button_get");
    EXPECT_EQ(claimed, std::vector{3}) << "a double tap claims once";
    EXPECT_EQ(gone_to, std::vector{2});
    tiers.set_state(3, Claim::Taken);
    EXPECT_EQ(text("pieces/?丙/Button_get"), "已领取");
}

TEST_F(PayingTest, AShelfSellsWhatCanBePaidWhileItIsOpen) {
    enter([&] { account.items[ITM_MY_GEMS] = 10; });
    settle();
    PackShelf shelf(show_empty_list());
    std::vector<int32_t> taken;
    shelf.on_take(JexMsgVipGetRewMsg::kId, [&](const Pack& pack) { taken.push_back(pack.product); });
    shelf.show({{.product = 1, .cost = ItemCount{ITM_MY_GEMS, 11}},
                {.product = 2, .cost = ItemCount{ITM_MY_GEMS, 10}},
                {.product = 3, .limit = 1, .bought = 2},
                {.product = 100101}});
    pass(0.5);
    tap("pieces/#0/Button_buy");
    EXPECT_EQ(toast(), "钻石不足！");
    tap("pieces/#1/Button_buy");
    EXPECT_EQ(taken, std::vector{2});
    EXPECT_EQ(text("pieces/#2/Image_buy"), "已领取");

    shelf.set_open(false);
    tap("pieces/#3/Button_buy");
    shelf.set_open(true);
    tap("pieces/#3/Button_buy");
    tap("pieces/#3/Button_buy");
    settle();
    EXPECT_EQ(owned(ITM_MY_GEMS), 10 + 120);
    EXPECT_EQ(web.asked("getOrderId").size(), 1u);
}
