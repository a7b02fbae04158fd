#include "activity/events/patrol/road.h"
#include "activity/events/patrol_state.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/server_day.h"
#include "device/settings.h"
#include "player/change_bag.h"
#include "protocol/territory_tax.h"
#include "tables/activity/ids.h"
#include "tables/double_reward/ids.h"
#include "tables/special_items.h"
#include "tests/activity/events/event_test.h"

namespace {

constexpr int32_t kPatrolToken = 102100;

TEST(PatrolRoad, StandsAndWalksByTheCount) {
    for (const auto& [count, reached, before] : {std::tuple{0, 2, 1}, {12, 14, 13}, {22, 24, 23}, {23, 1, 24}}) {
        EXPECT_EQ(road::chest_reached(count), reached);
        EXPECT_EQ(road::chest_ahead(reached, count), 0);
        for (int32_t chest = 1; chest <= road::kChests; ++chest)
            EXPECT_EQ(road::is_chest_taken(chest, count), chest == reached || chest == before);
    }
    for (double steps = 0; steps < 50; steps += 0.5) {  // the strips never leave a gap
        const float first = road::strip_y(0, steps), second = road::strip_y(1, steps);
        EXPECT_LE(std::min(first, second), 0);
        EXPECT_EQ(std::abs(first - second), road::kStripHeight);
    }
    EXPECT_NEAR(road::sway(5.8), 1, 0.001);  // to chest 8, which lies at the right
}

TEST_F(EventTest, PatrolsFillTheBarAndPayMedals) {
    without_mood();  // the rewards come one after the other
    enter_during(ACT_XUNS_ID);
    set_owned(kPatrolToken, 20);
    ASSERT_TRUE(wait_until([] { return getRedDotState(RID_ACT_602251); }));
    open_event(SID_ACT_DAILY);
    tap("ListView_2/@巡视活动");
    pass(1);
    const int32_t before = patrol_state().getActXunShiProg();
    const int64_t medals = owned(ITEM_ACTCOIN2);

    tap_twice("Button_op");
    pass(0.8);
    go_back();
    EXPECT_EQ(text("Label_48"), std::to_string(before) + "/10");  // he still walks, and the window stays
    EXPECT_TRUE(close_rewards());
    pass(0.5);
    EXPECT_EQ(owned(kPatrolToken), 19);
    EXPECT_EQ(text("Label_48"), std::to_string(before + 1) + "/10");

    tap("CheckBox_1");
    tap("Button_op");
    EXPECT_TRUE(wait_until(is_reward_window_show));
    JexSendMsgToS(JexMsgActXunShiDataMsg{ACT_XUNS_ID}), pass(0.3);  // as on a new day, whatever he reads
    EXPECT_TRUE(close_rewards());
    EXPECT_TRUE(close_rewards());  // the medals
    pass(1);
    EXPECT_EQ(owned(ITEM_ACTCOIN2), medals + 10);
    EXPECT_EQ(text("Label_48"), std::to_string(before + 1) + "/10");

    tap("Button_op");
    EXPECT_EQ(toast(), "巡视令不足");
    EXPECT_FALSE(getRedDotState(RID_ACT_602251));
}

TEST_F(EventTest, TheStripOfRewardsWaitsForThePlayersTitle) {
    enter_during(ACT_XUNS_ID);
    change_battle_bag().mTitleId = 0;
    open_event(ACT_XUNS_ID);
    EXPECT_EQ(rows("ActXunShiView/item"), 0);
    servers.push(JxGetTitleInfoMsgAck{.mTitleId = 3});
    pass(0.5);
    EXPECT_GT(rows("ActXunShiView/item"), 5);
}

TEST_F(EventTest, TheTreasuryAndTheGiftsKeepTheirLimits) {
    enter_during(ACT_XUNS_ID);
    set_owned(ITEM_ACTCOIN2, 85);
    for (const int32_t event : {ACT_DOUBLE_ID1, ACT_DOUBLE_ID2, ACT_DOUBLE_ID3})  // he has been told of these
        LCSetUserCfgInt("first_" + std::to_string(event), get_server_day());
    tap("btmBTN/lordBTN");
    tap("xunshiBtn");
    pass(0.8);
    tap("btnShop");
    pass(0.5);
    tap("ListView_1/#2/Label_num");
    tap("btn_4");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITEM_ACTCOIN2), 5);
    tap("ListView_1/#2/Label_num");
    EXPECT_EQ(toast(), "商品库存不足");
    tap("ListView_1/#0/Label_num");
    EXPECT_EQ(toast(), "巡视勋章不足");
    go_back();

    tap("btnGift");
    pass(0.5);
    const int64_t gems = owned(ITM_MY_GEMS);
    tap("ListView_1/?多走几条街/Button_buy");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GEMS), gems - 300);
    tap("ListView_1/?便装出巡/Button_buy");
    settle();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView_1/#4/Label_name"), "便装出巡");  // sold out, so last
}

TEST_F(EventTest, TopUpsOpenThePatrolsOffers) {
    enter_during(ACT_XUNS_ID);
    open_event(ACT_XSTH_ID);
    tap("Image_34");
    EXPECT_TRUE(close_rewards());
    tap("Image_34");
    EXPECT_EQ(toast(), "今日已领取");
    EXPECT_FALSE(getRedDotState(RID_ACT_602260));

    pay_for(servers, {.product = 100101});
    close_rewards();
    EXPECT_TRUE(getRedDotState(RID_ACT_602260));
    tap("ListView/#0/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("ListView/#4/Button_get"), "已领取");
}

TEST_F(EventTest, ThePatrolsDotGoesOutWithItHoursBeforeTheNewDay) {
    enter_during(ACT_XUNS_ID);
    while (get_week_day() != 7) next_day();
    ASSERT_TRUE(wait_until([] { return getRedDotState(RID_ACT_602250); }));
    pass_time(servers, getActTime(ACT_XUNS_ID)->end - get_local_time());
    EXPECT_TRUE(wait_until([] { return !getRedDotState(RID_ACT_602250); }));
}

TEST_F(EventTest, TokensComeOnlyWhileThePatrolRuns) {
    enter_during(ACT_XUNS_ID);
    EXPECT_EQ(getActXunShiKeyProp(105).size(), 1u);
    open_event(ACT_XUNS_ID);
    while (event_runs(ACT_XUNS_ID)) pass_days(servers);
    let_client_notice();
    EXPECT_TRUE(getActXunShiKeyProp(105).empty());
    EXPECT_EQ(text("Label_time"), "00:00:00") << "the next one hasn't begun";
    tap("Button_op");
    EXPECT_NE(toast(), "");
    EXPECT_FALSE(dimmed("Button_op"));
    tap("btnGift");
    pass(0.5);
    tap("ListView_1/?便装出巡/Button_buy");  // for money
    EXPECT_EQ(toast(), "活动已结束");
}

}  // namespace
