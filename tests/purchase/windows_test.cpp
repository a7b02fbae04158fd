#include "common/hub/red_dot.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "net/message_node.h"
#include "protocol/idle_reward.h"
#include "purchase/buy_tips.h"
#include "purchase/cash_cow.h"
#include "purchase/vip.h"
#include "standin/bag.h"
#include "standin/battle/idle.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/gifts/ids.h"
#include "tables/hall/ids.h"
#include "tables/item_kinds.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/ids.h"
#include "tables/purchase/mall.h"
#include "tables/special_items.h"
#include "tests/game_test.h"

using VipTest = GameTest;
using CashCowTest = GameTest;

TEST_F(VipTest, PagesEndAtTheTableAndGiftsAreTakenOnce) {
    enter();
    EXPECT_TRUE(getRedDotState(RID_MALL_601011));
    open(SID_MIN_WANG);
    const int64_t gems = owned(ITM_MY_GEMS);
    tap("reward_bg1/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("reward_bg1/Button_get"), "已领取");
    tap("reward_bg2/Button_get");
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 300 - 1688);
    tap("reward_bg2/Button_get");
    EXPECT_EQ(box(), "");

    EXPECT_TRUE(find("l_tip"));
    tap("Button_left");
    tap("reward_bg1/Button_get");
    EXPECT_TRUE(close_rewards());
    EXPECT_FALSE(getRedDotState(RID_MALL_601011));

    while (find("Button_left")) tap("Button_left");
    EXPECT_EQ(text("Label_name"), "1级名望特权");
    while (find("Button_right")) tap("Button_right");
    pay_for(servers, {100101});
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Label_name"), "15级名望特权") << "he has turned to it himself";
    tap("reward_bg1/Button_get");
    EXPECT_EQ(asked<JexMsgVipGetRewMsg>(), 2) << "he hasn't got that far";
}

TEST_F(VipTest, WhoRunsOutOfFastIdlesGetsThoseThatTheWindowsPromise) {
    enter([&] { account.of<Idling>().fast_today = 6; });
    const auto uses_left = [&] {
        int32_t left = -1;
        const Subscription reply = wait_for_message([&](const FastMsgSCResu& uses) { left = uses.mRemainNum; });
        JexSendMsgToS(FastMsgCSReq{});
        pass(0.3);
        return left;
    };
    open(SID_FASTGUAJI);
    tap("Button_8");
    EXPECT_EQ(text("Label_name"), "6级名望特权");

    change_item(servers, ITEM_VIP_EXP, get_vip_data(8)->mNextExp - owned(ITEM_VIP_EXP));
    EXPECT_EQ(uses_left(), 1);
    pay_for(servers, {.product = get_privilege_offers().front().product});
    EXPECT_EQ(uses_left(), 3);
}

TEST_F(VipTest, APaymentRaisesTheLevelBehindTheBoxButNotWhatItBuys) {
    enter();
    open(SID_MIN_WANG);
    pay_for(servers, {100101});
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Label_bar"), "7060/8000");

    tap("reward_bg2/Button_get");
    pay_for(servers, {100105});
    EXPECT_TRUE(close_rewards());
    confirm();
    EXPECT_TRUE(close_rewards());
    EXPECT_EQ(text("Label_name"), "7级名望特权");
    EXPECT_EQ(vip().getVipPaidNum(6), 1);
    EXPECT_EQ(vip().getVipPaidNum(7), 0);
    tap("reward_bg1/Button_get");
    EXPECT_TRUE(close_rewards());
}

TEST_F(VipTest, ANewcomerSeesTheFirstLevelLocked) {
    enter_as_newcomer();
    addVipUI();
    pass(0.5);
    EXPECT_EQ(text("Label_name"), "1级名望特权");
    EXPECT_EQ(text("Label_bar"), "0/60");
    tap("reward_bg1/Button_get");
    tap("reward_bg2/Button_get");
    EXPECT_EQ(box(), "");
    EXPECT_EQ(asked<JexMsgVipGetRewMsg>(), 0);
}

TEST_F(CashCowTest, IsShakenUntilItIsEmptyAndFullAgainAtItsHour) {
    enter([&] { account.items[ITM_MY_GEMS] = 5 * 50 + 99; });
    EXPECT_TRUE(getRedDotState(RID_GOLD_700003));
    tap("GoldInf");
    pass(0.5);
    const auto shake = [](const char* cell) {
        const int64_t before = owned(ITM_MY_GOLD);
        int64_t shown = 0;
        const Subscription fell = events().on(EVN_CASH_COW_GOLD, [&](const int64_t& gold) { shown += gold; });
        tap(cell);
        EXPECT_TRUE(close_rewards());
        EXPECT_EQ(owned(ITM_MY_GOLD), before + shown);
    };
    shake("item1");
    EXPECT_FALSE(getRedDotState(RID_GOLD_700003));
    for (int i = 0; i < 5; ++i) shake("item2");
    EXPECT_TRUE(find("item2/mask"));
    tap("item3");
    EXPECT_EQ(toast(), "钻石不足！");

    tap_outside();
    pass_time(servers, std::min(seconds_until_hour(12), seconds_until_hour(20)) + 600);
    pass(0.5);
    EXPECT_TRUE(getRedDotState(RID_GOLD_700003));
    EXPECT_EQ(cash_cow().shakes_left(1), 5);
}

TEST_F(CashCowTest, WhoTapsHisGoldAwayShakesNoFurtherForDiamonds) {
    enter([&] { account.items[ITM_MY_GEMS] = 1000; });
    open(SID_CASH_COW);
    tap("item2");
    ASSERT_TRUE(wait_until(is_reward_window_show));
    const int64_t gems = owned(ITM_MY_GEMS);
    const Node& cell = *find("item2");
    const Vec2 middle = cell.to_world({cell.size().w / 2, cell.size().h / 2});
    const auto tap_on = [&] { tap_at({middle.x / stage().frame().w, middle.y / stage().frame().h}); };
    while (is_reward_window_show()) tap_on();
    for (int i = 0; i < 5; ++i) tap_on();
    EXPECT_EQ(toast(), "请看清价格，再点一次");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems);
    pass(1);
    tap_on();
    EXPECT_TRUE(close_rewards());
}

TEST_F(CashCowTest, OnlyAShakesOwnReplyShowsGold) {
    enter();
    open(SID_CASH_COW);
    servers.on([](const JexMsgCashCowMsg&) { return JexMsgCashCowMsgAck{NO_TRIES_LEFT}; });
    tap("item2");
    servers.answer_as_usual<JexMsgCashCowMsg>();
    cash_cow().ask();
    EXPECT_FALSE(close_rewards());

    servers.trouble.late = 3;
    const int before = asked<JexMsgCashCowMsg>();
    tap("item2");
    tap("item3");
    cash_cow().ask();
    EXPECT_EQ(asked<JexMsgCashCowMsg>(), before + 1) << "one at a time";
    pass(2);
    EXPECT_TRUE(close_rewards());
    tap("item3");
    EXPECT_EQ(toast(), "上一次操作还在处理，请稍候") << "what it has just asked isn't answered yet";
    pass(2);
    EXPECT_FALSE(close_rewards());
}

TEST(LevelSlider, ReadsBackWhatItShows) {
    EXPECT_EQ(LevelSlider{3}.percent_of(1), 34);
    EXPECT_EQ(LevelSlider{7}.percent_of(6), 86);
    EXPECT_EQ(LevelSlider{3}.levels_at(40), 1);
    for (const int32_t most : {1, 3, 30, 51, 100, 250}) {
        const LevelSlider slider{most};
        EXPECT_EQ(slider.levels_at(0), 1);
        for (int32_t levels = 1; levels <= most; ++levels)
            EXPECT_EQ(slider.levels_at(slider.percent_of(levels)), levels);
    }
}

TEST_F(GameTest, TheMallsTablesReadOddCells) {
    table_of<MallCsvChart>().load_text("PriceId,Onebuy\n1,5;x;6\n");
    EXPECT_EQ(get_mall_chart_data(1)->mGiftList, (std::vector{5, 6}));
    EXPECT_FALSE(get_mall_chart_data((int64_t{1} << 32) + 1));

    table_of<MallCsvVip>().load_text("VIPLv,PBoxPrice,EBoxPrice\n0,,\n2,3|120,x|7\n");
    EXPECT_EQ(get_limit_vip_data(7)->price(), 120);
    EXPECT_EQ(get_limit_vip_data(7)->list_price(), 7);
    EXPECT_FALSE(get_limit_vip_data(1));

    table_of<MallCsvMonthCard>().load_text("MonthCardId,MonthCardType,MonthCardLv\n12,1,2\n11,1,1\n");
    EXPECT_EQ(get_monthCard_data(1, 2)->mID, 12);
    EXPECT_EQ(get_monthCard_data(1, 3)->mID, 11);
    EXPECT_FALSE(get_monthCard_data(2));

    table_of<MallCsvPassCard>().load_text("PassCardLv,PurchaseLv\n1,\"100002,150|9,9\"\n");
    EXPECT_EQ(get_passCard_data(1)[0]->mPrice, (std::vector{100002, 150}));
}
