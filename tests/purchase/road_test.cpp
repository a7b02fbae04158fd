#include "purchase/road.h"

#include "app/events.h"
#include "app/in_battle.h"
#include "app/voucher.h"
#include "base/times.h"
#include "common/popups/in_turn.h"
#include "common/popups/reward_window.h"
#include "device/channel_sdk.h"
#include "device/platform.h"
#include "engine/stage.h"
#include "player/change_bag.h"
#include "protocol/login.h"
#include "purchase/buy_tips.h"
#include "purchase/paid_products.h"
#include "purchase/vip.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/gifts/ids.h"
#include "tables/item_kinds.h"
#include "tests/paying_test.h"

namespace {

constexpr int32_t kHandful = 100101, kHeap = 100103, kMonthCard = 250001;  // 6, 30 and 30 yuan
constexpr int32_t kPoints = 100030;

class RoadTest : public PayingTest {
public:
    std::vector<Payment> paid;
    std::shared_ptr<ScriptedSdk> sdk = std::make_shared<ScriptedSdk>();
    WebCounter& counter = *web_counter_of(account);
    const Build build = this_build();

    RoadTest() {
        on_payment(servers, [this](const Payment& payment) { paid.push_back(payment); });
    }
    ~RoadTest() override {
        this_build() = build;
        set_channel_sdk(std::make_shared<ChannelSdk>());
    }

    void enter_with(int64_t balance, int64_t points) {
        enter([&] {
            counter.set_balance(balance);
            account.items[kPoints] = points;
        });
        set_channel_sdk(sdk);
        settle();
    }
    void buy(const Purchase& offer) {
        buy_mall_gift(offer);
        settle();
    }
    static double balance() { return my_voucher().value_or(-1); }
};

}  // namespace

TEST(PayWay, IsTheFirstThatTheProductAllowsAndThePurseCovers) {
    EXPECT_EQ(choose_pay_way(30, PAY_ANY_WAY, 30, 30), PayWay::Points);
    EXPECT_EQ(choose_pay_way(30, PAY_ANY_WAY, 29, 30), PayWay::Balance);
    EXPECT_EQ(choose_pay_way(30, PAY_ANY_WAY, {}, 29.99), PayWay::Sdk);
    EXPECT_EQ(choose_pay_way(30, PAY_SDK_ONLY, 30, 30), PayWay::Sdk);
    EXPECT_EQ(choose_pay_way(30, 2, 30, 30), PayWay::Balance);
    EXPECT_EQ(choose_pay_way(0, PAY_ANY_WAY, {}, 0), PayWay::Balance);
    EXPECT_FALSE(choose_pay_way(6, PAY_ANY_WAY, {}, {})) << "a balance that nobody knows isn't empty";
    EXPECT_EQ(choose_pay_way(6, PAY_ANY_WAY, 6, {}), PayWay::Points);
}

TEST_F(RoadTest, EachWayPaysOnceAndDeliversOnce) {
    enter_with(30, 6);
    const int64_t gems = owned(ITM_MY_GEMS);
    open(SID_MAll_ZS);
    EXPECT_EQ(text("ListView/#0/Label_yuan"), "6钻石券");
    buy({.product = kHandful, .may_use_points = true});
    EXPECT_EQ(owned(kPoints), 0);
    EXPECT_EQ(balance(), 30);
    buy({.product = kHeap});
    EXPECT_EQ(toast(), "购买成功");
    EXPECT_EQ(balance(), 0);

    sdk->script = [](auto, auto) { return true; };
    buy({.product = kHandful});
    const Json record = *Json::parse(sdk->last_argument);
    EXPECT_EQ(record["Amount"].number(), 6);
    EXPECT_EQ(record["RoleVIP"].text(), "6");
    EXPECT_EQ(paid.size(), 2u) << "the channel hasn't taken the money yet";
    EXPECT_TRUE(counter.paid_through_sdk(record["MyBill"].text()));
    NtfApplySdkEvn("sdkPayEnd", R"({"result": "ok"})");
    settle();
    EXPECT_EQ(paid.size(), 3u);
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 2 * 60 + 2 * 300 + 60) << "twice as many the first time";
}

TEST_F(RoadTest, WhoTapsHisGainsAwayBuysNothingBelowThem) {
    enter_with(1000, 0);
    const Purchase heap{.product = kHeap};
    buy({.product = kHandful});
    ASSERT_TRUE(wait_until(is_reward_window_show));
    while (is_reward_window_show()) tap_outside();
    for (int tap = 0; tap < 6; ++tap) buy_mall_gift(heap), pass(0.35);
    settle();
    EXPECT_EQ(paid.size(), 1u);
    buy(heap);
    EXPECT_EQ(paid.size(), 2u);
}

TEST_F(RoadTest, WhoReachesForAnotherPriceThanThatBelowHisGainsBuysAtOnce) {
    enter_with(1000, 0);
    open(SID_MAll_ZS);
    const char *const first = "ListView/#0", *const next = "ListView/#2";
    const auto tap_gains_away_over = [](const char* pack) {
        ASSERT_TRUE(wait_until(is_reward_window_show));
        const Node& below = *find(pack);
        const Vec2 middle = below.to_world({below.size().w / 2, below.size().h / 2});
        while (is_reward_window_show()) tap_at({middle.x / stage().frame().w, middle.y / stage().frame().h});
    };
    const auto buy_soon = [this](const char* pack) {
        pass(0.2);  // no double tap
        tap(pack), await_web();
        return paid.size();
    };
    tap(first), await_web();
    tap_gains_away_over(first);
    EXPECT_EQ(buy_soon(next), 2u);
    tap_gains_away_over(next);
    EXPECT_EQ(buy_soon(next), 2u);
    EXPECT_EQ(toast(), "请看清价格，再点一次");
    EXPECT_EQ(buy_soon(next), 3u);
    tap_gains_away_over(first);
    EXPECT_EQ(buy_soon(next), 4u) << "there he tapped earlier gains away";
}

TEST_F(RoadTest, WhoHasPaidReadsNoRefusalOfWhatHeHasntAskedFor) {
    constexpr int32_t kFails = 2;  // "操作失败，请稍候再试"
    enter_with(100, 0);
    servers.on([](const JexMsgMonthCardDataMsg&) { return JexMsgMonthCardDataMsgAck{.mRet = kFails}; });
    buy({kMonthCard});
    EXPECT_EQ(toast(), "月卡开通成功");
    EXPECT_FALSE(sees("操作失败"));
}

TEST_F(RoadTest, AFailureAtAnyMomentIsToldAndCostsNothing) {
    enter_with(10, 0);
    const auto answer = [&](const char* function, const char* json) {
        return [=, this] { web.set_reply(function, json); };
    };
    const struct {
        std::function<void()> fault;
        int32_t product;
        const char* told;
    } cases[] = {
        {[] {}, 0, "购买失败"},
        {[] {}, 999, "购买失败"},
        {[&] { web.set_trouble(503); }, kHandful, "购买失败[1]"},
        {answer("getOrderId", "<html>"), kHandful, "购买失败[1]"},
        {answer("getOrderId", R"({"retCode": 4, "retMsg": "今日已达上限"})"), kHandful, "今日已达上限"},
        {answer("getOrderId", R"({"retCode": 4})"), kHandful, "购买失败"},
        {answer("getOrderId", R"({"retCode": 1})"), kHandful, "购买失败[2]"},
        {answer("useVoucherPay", R"({"retCode": 3, "retMsg": "余额不足", "data": {"vocher": 0}})"), kHandful,
         "余额不足"},
        {answer("useVoucherPay", "<html>"), 101102, "支付结果还在确认，请稍候"},
        {[] {}, kHeap, "支付操作失败"},
        {[] { this_build().platform = Platform::Windows; }, kHeap, "暂不支持"},
    };
    for (const auto& [fault, product, told] : cases) {
        fault();
        buy({product});
        EXPECT_EQ(toast(), told);
        EXPECT_EQ(balance(), 10) << told;
        web.set_trouble(0);
        for (const char* function : {"getOrderId", "useVoucherPay"}) web.set_reply(function, "");
        this_build() = build;
    }

    sdk->script = [](auto, auto) { return true; };
    buy({kHeap});
    NtfApplySdkEvn("sdkPayEnd", R"({"result": "cancel"})");
    settle();
    EXPECT_EQ(toast(), "购买失败(cancel)");

    web.set_reply("getOrderId", R"({"retCode": 5, "isAlert": 1, "retMsg": "未成年人无法充值"})");
    buy({kHandful});
    EXPECT_EQ(box(), "未成年人无法充值");
    EXPECT_TRUE(paid.empty());
    EXPECT_EQ(counter.balance(), 10);
}

TEST_F(RoadTest, EachBuyOwnsItsOrderAndItsPoints) {
    enter_with(100, 100);
    web.set_trouble(503);
    buy({.product = kHandful, .may_use_points = true});
    web.set_trouble(0);

    const Purchase handful{.product = kHandful, .may_use_points = true};
    buy_mall_gift(handful);
    buy({.product = kHeap});
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].product, kHeap);
    EXPECT_EQ(balance(), 70);
    buy({.product = kMonthCard, .may_use_points = true});  // its kind of payment takes no points
    EXPECT_EQ(owned(kPoints), 100);
}

TEST_F(RoadTest, WhatIsPaidWhileTheLineIsBrokenComesOnceAfterIt) {
    enter_with(100, 0);
    const int64_t gems = owned(ITM_MY_GEMS);
    servers.trouble.gone = true;
    buy({kHandful});
    EXPECT_EQ(owned(ITM_MY_GEMS), gems) << "the client grants nothing";
    reconnect();
    EXPECT_EQ(paid.size(), 1u);
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 120);
    EXPECT_EQ(balance(), 94);
}

TEST_F(RoadTest, TheBalanceIsTheServicesOwn) {
    enter_with(100, 0);
    const size_t asked = web.asked("getUserVoucher").size();
    servers.push(JexMsgMallBuyMsgAck{.mTotalNum = account.of<PaidSoFar>().cents});  // as at each login
    settle();
    EXPECT_EQ(web.asked("getUserVoucher").size(), asked) << "nothing has been paid since";
    web.set_reply("useVoucherPay", R"({"retCode": 1})");
    buy({kHandful});
    EXPECT_EQ(balance(), 100) << "an answer without the balance";

    web.set_reply("useVoucherPay", "cut of");
    counter.set_balance(94);
    pass(600);  // nothing was delivered
    buy({kHandful});
    EXPECT_EQ(balance(), 94) << "the payment was taken, its answer lost";
}

TEST_F(RoadTest, TheBalancePaysForWhatLiesInItNow) {
    enter_with(0, 0);
    sdk->script = [](auto, auto) { return true; };
    counter.set_balance(30);  // he has filled it up elsewhere
    onBuyGift({.product = kMonthCard}, {});
    settle();
    EXPECT_TRUE(sees("用代金券支付，现有30"));
    web.set_reply("useVoucherPay", WebService::kLost);
    tap("Button_sure"), settle();
    EXPECT_EQ(counter.balance(), 0);
    EXPECT_EQ(balance(), 0) << "asked for again at the delivery";
    EXPECT_EQ(sdk->last_method, "");
    web.set_reply("useVoucherPay", "");
    buy({kHandful});
    EXPECT_EQ(sdk->last_method, "sdk_pay") << "the answer was lost, not the money's way";
}

TEST_F(RoadTest, APriceNamesThePurseThatPaysItWithoutAQuestion) {
    enter_with(100, 6);
    open(SID_MAll_ZS);
    const auto price = [] { return text("ListView/#0/Label_yuan"); };
    EXPECT_EQ(price(), "6钻石券");
    tap("ListView/#0"), await_web();
    close_rewards();
    EXPECT_EQ(price(), "6代金券");
    tap("ListView/#0"), await_web();
    close_rewards();
    EXPECT_EQ(counter.balance(), 94);
    EXPECT_EQ(text("txt_balance"), "代金券 94");

    const auto come_back_with = [this](int64_t yuan) {
        events().raise(EVN_IN_BACKGROUND, true);
        counter.set_balance(yuan);
        events().raise(EVN_IN_BACKGROUND, false);
        await_web();
    };
    come_back_with(5);
    EXPECT_EQ(price(), "6元");
    counter.set_balance(100);  // from another device
    tap("ListView/#0"), await_web();
    EXPECT_TRUE(sees(kAsks));
    EXPECT_TRUE(sees("用代金券支付，现有100"));
    EXPECT_EQ(counter.balance(), 100);
    come_back_with(5);
    EXPECT_FALSE(sees("用代金券支付"));
    EXPECT_EQ(text("txt_price"), "¥6");
    come_back_with(100);
    tap("Button_sure"), await_web();
    EXPECT_EQ(counter.balance(), 94);
}

TEST_F(RoadTest, NobodyIsBilledForAPriceThatNamedAPurseUnlessHeAgrees) {
    enter_with(100, 0);
    sdk->script = [](auto, auto) { return true; };
    open(SID_MAll_ZS);
    web.set_reply("getUserVoucher", R"({"retCode": 500, "retMsg": "系统繁忙"})");
    tap("ListView/#0"), await_web();
    EXPECT_EQ(counter.balance(), 94) << "the service hasn't said that it is empty";
    close_rewards();
    web.set_reply("getUserVoucher", "");

    counter.set_balance(0);  // from another device
    tap("ListView/#0"), await_web();
    EXPECT_TRUE(sees("代金券不足，是否继续购买"));
    EXPECT_EQ(text("txt_price"), "¥6");
    EXPECT_EQ(sdk->last_method, "");
    tap("Button_sure"), await_web();
    EXPECT_EQ(sdk->last_method, "sdk_pay");
}

TEST_F(RoadTest, ABalanceThatIsntToldStaysAsItWasAndIsAskedForAgain) {
    web.set_trouble(503);
    enter_with(100, 0);
    open(SID_MAll_ZS);
    EXPECT_EQ(text("ListView/#0/Label_yuan"), "6元");
    web.set_trouble(0);
    pass(30), await_web();
    EXPECT_EQ(text("txt_balance"), "代金券 100");

    web.set_trouble(503);
    events().raise(EVN_IN_BACKGROUND, true);
    counter.set_balance(94);
    events().raise(EVN_IN_BACKGROUND, false);
    await_web();
    EXPECT_EQ(text("ListView/#0/Label_yuan"), "6代金券");
    web.set_trouble(0);
    pass(30), await_web();
    EXPECT_EQ(text("txt_balance"), "代金券 94");

    web.set_reply("getUserVoucher", "<html>");
    const size_t before = web.asked("getUserVoucher").size();
    const Subscription question = req_my_voucher();
    for (int times = 0; times < 20; ++times) pass(20), await_web();
    EXPECT_LT(web.asked("getUserVoucher").size(), before + 8) << "more and more rarely";
}

TEST_F(RoadTest, WhatTheServiceRefusesWhileItBooksAnotherPaymentIsPaidByItselfAfterThat) {
    enter_with(66, 0);
    open(SID_MAll_ZS);
    const auto press = [](const char* pack, const char* told) {
        tap(pack), await_web();
        EXPECT_EQ(toast(), told);
    };
    for (const bool lost : {false, true}) {
        paid.clear();
        counter.set_balance(66);
        counter.set_booking(true);
        if (lost) web.set_reply("useVoucherPay", WebService::kLost);
        press("ListView/#0", lost ? "支付结果还在确认，请稍候" : "购买成功");
        web.set_reply("useVoucherPay", "");
        for (int touches = 0; touches < 2; ++touches) press("ListView/#2", "上一笔支付还在处理，请稍候");
        EXPECT_EQ(counter.balance(), 60);
        counter.set_booking(false);
        pass(3), await_web();
        EXPECT_EQ(paid.size(), 2u);
        EXPECT_EQ(counter.balance(), 30);
        close_rewards(), close_rewards();
    }
    counter.set_balance(66);
    counter.set_booking(true);
    press("ListView/#0", "购买成功");
    press("ListView/#2", "上一笔支付还在处理，请稍候");
    counter.set_balance(0);
    counter.set_booking(false);
    pass(3), await_web();
    EXPECT_TRUE(sees("代金券不足，是否继续购买"));
    EXPECT_EQ(sdk->last_method, "") << "he has pressed a price in his balance";
}

TEST_F(RoadTest, AProductWhosePaymentFailedIsSoldAgainAMinuteLater) {
    constexpr const char* kWaits = "上一笔支付还在处理，请稍候";
    enter_with(100, 6);
    for (const char* request : {"useVoucherPay", "useCashPay"}) web.set_reply(request, "<html>");
    buy({kHeap});
    buy({.product = kHandful, .may_use_points = true});
    for (const char* request : {"useVoucherPay", "useCashPay"}) web.set_reply(request, "");
    pass(50);
    buy({kHeap});
    EXPECT_EQ(toast(), kWaits) << "the service may still be paying";
    pass(15), settle();
    buy({kHeap});
    EXPECT_EQ(toast(), "购买成功");
    buy({kHandful});
    EXPECT_EQ(toast(), kWaits) << "nobody knows about the points";
}

TEST_F(RoadTest, WhatElseIsBoughtMeanwhileKeepsNoFailedProductLocked) {
    enter_with(500, 0);
    sell_only_while(servers, [](const Payment& payment) { return payment.product != kHeap; });
    account.of<PaidSoFar>().refunds = false;
    const std::string failed = "<html>", lost = WebService::kLost;
    for (const auto& [first, second] : {std::pair{failed, std::string()}, {failed, lost}, {lost, std::string()}}) {
        web.set_reply("useVoucherPay", first);
        buy({kHeap});
        web.set_reply("useVoucherPay", second);
        buy({kHandful});
        web.set_reply("useVoucherPay", "");
        pass(61), settle();
        EXPECT_EQ(is_paid(kHeap), first == lost) << second;
    }
}

TEST_F(RoadTest, WhatTheServerRefusesIsSoldAgainOnceTheMoneyIsBack) {
    enter_with(100, 0);
    bool on_sale = false;
    sell_only_while(servers, [&](const Payment&) { return on_sale; });
    PaidSoFar& so_far = account.of<PaidSoFar>();
    for (const auto& [product, comes_back] : {std::pair{kHeap, false}, {kHandful, true}}) {
        so_far.refunds = comes_back;
        buy({product});
        EXPECT_TRUE(so_far.in_vain.contains(product));
    }
    EXPECT_EQ(counter.balance(), 70);
    on_sale = true;
    pass(61), settle();
    buy({kHeap});
    EXPECT_EQ(toast(), "上一笔支付还在处理，请稍候");
    buy({kHandful});
    EXPECT_EQ(paid.size(), 1u);
}

TEST_F(RoadTest, ABalanceThatNobodyKnowsIsAskedForBeforeTheChannelCharges) {
    sdk->script = [](auto, auto) { return true; };
    web.set_trouble(503);
    enter_with(100, 0);
    web.set_reply("getUserVoucher", "<html>");  // before the trouble ends: it may just be asked for again
    web.set_trouble(0);
    buy({kHandful});
    EXPECT_EQ(toast(), "购买失败");
    EXPECT_EQ(sdk->last_method, "");

    web.set_reply("getUserVoucher", "");
    buy({kHandful});
    EXPECT_EQ(balance(), 94);
    web.set_reply("getUserVoucher", R"({"retCode": 5})");
    set_my_voucher({});
    buy({kHeap});
    EXPECT_EQ(sdk->last_method, "sdk_pay") << "who is refused has none";
}

TEST_F(RoadTest, WhatIsPaidForIsKeptUntilItIsDelivered) {
    enter_with(1000, 0);
    const auto buy_again = [this](int32_t product) {
        buy({product});
        return toast();
    };
    constexpr const char* kWaits = "上一笔支付还在处理，请稍候";
    servers.trouble.late = 60;
    EXPECT_EQ(buy_again(kMonthCard), "购买成功");
    EXPECT_EQ(buy_again(kMonthCard), kWaits);
    reconnect();  // its delivery was told to the old line
    servers.trouble.late = 0;
    EXPECT_EQ(buy_again(kMonthCard), kWaits);
    enter_again();
    find_web_service();
    EXPECT_EQ(buy_again(kMonthCard), kWaits);
    EXPECT_EQ(paid.size(), 1u);
    pass(600);
    EXPECT_EQ(buy_again(kMonthCard), "月卡开通成功");
    EXPECT_EQ(buy_again(kMonthCard), "月卡开通成功") << "delivered at once";

    counter.set_balance(0);
    sdk->script = [](auto, auto) { return true; };
    buy({kHandful});
    const std::string handful = (*Json::parse(sdk->last_argument))["MyBill"].text();
    buy({kHeap});
    const auto cancel = [] { NtfApplySdkEvn("sdkPayEnd", R"({"result": "cancel"})"); };
    cancel();
    for (const int32_t product : {kHandful, kHeap})
        EXPECT_EQ(buy_again(product), kWaits) << "the channel doesn't say which has failed";
    counter.paid_through_sdk(handful);
    pass(1);
    const auto is_sold = [&](int32_t product) {
        sdk->last_method.clear();
        buy({product});
        return sdk->last_method == "sdk_pay";
    };
    EXPECT_TRUE(is_sold(kHeap)) << "only one was left, and one has failed";

    buy({kHandful});
    cancel(), cancel();
    for (const int32_t product : {kHandful, kHeap}) EXPECT_TRUE(is_sold(product)) << "both have failed";
    pass(150);  // the channel says nothing of these
    buy({kMonthCard}), cancel();
    EXPECT_TRUE(is_sold(kMonthCard)) << "it isn't locked with them";
}

TEST_F(RoadTest, OnlyDiamondsAreSoldAgainBeforeTheServerSaysWhatItsDeliveryHasChanged) {
    enter_with(1000, 0);
    for (const auto& [product, payments] : {std::pair{kHeap, 2u}, {kMonthCard, 1u}}) {
        paid.clear();
        servers.trouble.late = 4;
        buy({product});
        pass(4);
        buy({product});
        EXPECT_EQ(paid.size(), payments);
        servers.trouble.late = 0;
        pass(10);
    }
}

TEST_F(RoadTest, WhatElseIsAskedMeanwhileKeepsNoDeliveredProductLocked) {
    enter_with(1000, 0);
    servers.trouble.late = 2;
    buy({kMonthCard});
    for (int seconds = 0; seconds < 8; ++seconds) vip().sendVipDataMsg(), pass(1);
    EXPECT_EQ(paid.size(), 1u);
    EXPECT_FALSE(is_paid(kMonthCard));
}

TEST_F(RoadTest, ABrokenLineDoesntSellAgainWhatTheServerHasntCountedYet) {
    enter_with(1000, 0);
    servers.trouble.late = 9;
    buy({kMonthCard});
    pass(9);
    servers.trouble.gone = true;
    pass(18);
    reconnect();
    pass(11);
    buy({kMonthCard});
    EXPECT_EQ(paid.size(), 1u);

    servers.trouble.late = 0;
    pass(100);
    servers.trouble.gone = true;
    vip().sendVipDataMsg(), pass(1);
    EXPECT_FALSE(is_paid(kMonthCard)) << "another break has nothing to do with it";
}

TEST_F(RoadTest, WhoFightsOrPlaysByTheTimeIsAskedAfterwards) {
    enter_with(0, 0);
    using BeBusy = void (*)(bool);
    for (const BeBusy be_busy :
         {BeBusy(set_battle_run), BeBusy([](bool on) { GAME_IS_PLAYED.answer([on] { return on; }); })}) {
        counter.set_balance(66);
        enter_again(), find_web_service();
        const Subscription balance = req_my_voucher();
        settle();
        open(SID_MAll_ZS);
        counter.set_booking(true);
        for (const char* pack : {"ListView/#0", "ListView/#2"}) tap(pack), await_web();
        counter.set_balance(0);
        counter.set_booking(false);
        be_busy(true);
        pass(3), await_web();
        EXPECT_FALSE(sees(kAsks));
        be_busy(false);
        EXPECT_TRUE(close_rewards());
        EXPECT_TRUE(wait_until([] { return sees(kAsks); }));
    }
}

TEST_F(RoadTest, TheLineIsMendedWhenThePlayerComesBackFromAChannelThatSaysNothing) {
    enter_with(0, 0);
    sdk->script = [](auto, auto) { return true; };
    buy({kHeap});
    const int logins = asked<JxMsgLgnBlockCS>();
    events().raise(EVN_IN_BACKGROUND, true);
    servers.trouble.gone = true;
    pass(4);
    servers.trouble.gone = false;
    pass(12);
    EXPECT_EQ(asked<JxMsgLgnBlockCS>(), logins) << "nobody disturbs who pays";
    events().raise(EVN_IN_BACKGROUND, false);
    EXPECT_TRUE(wait_until([&] { return asked<JxMsgLgnBlockCS>() > logins; }));
    buy({kHeap});
    EXPECT_EQ(toast(), "上一笔支付还在处理，请稍候");
}

TEST_F(RoadTest, WhatIsDeliveredWhileNobodyListensIsSoldAgainSoonAfterTheLogin) {
    enter_with(0, 0);
    sdk->script = [](auto, auto) { return true; };
    for (const auto& [product, client_ends] : {std::pair{kHeap, false}, {kHandful, true}, {kMonthCard, true}}) {
        buy({product});
        const std::string bill = (*Json::parse(sdk->last_argument))["MyBill"].text();
        events().raise(EVN_IN_BACKGROUND, true);
        servers.trouble.gone = true;
        pass(60);
        if (product != kMonthCard) ASSERT_TRUE(counter.paid_through_sdk(bill));
        for (const Payment& payment : counter.fetch(0).payments) pay_for(servers, payment);
        servers.take_pushed();  // the phone has closed the line
        servers.trouble.gone = false;
        events().raise(EVN_IN_BACKGROUND, false);
        if (client_ends) {
            enter_again(), find_web_service();
        } else {
            reconnect();
        }
        pass(5);
        EXPECT_EQ(is_paid(product), product == kMonthCard) << "that one isn't paid yet";
    }
}

TEST_F(RoadTest, WhatWasOpenBeforeTheClientEndedKeepsItsPriceAndDelaysNoRefusal) {
    constexpr int32_t kOffer = 999;
    enter_with(0, 0);
    sdk->script = [](auto, auto) { return true; };
    buy({.product = kOffer, .price = 12});
    enter_again(), find_web_service();
    servers.push(JexMsgMallBuyMsgAck{.mTotalNum = account.of<PaidSoFar>().cents + 600});
    pass(100);
    EXPECT_TRUE(is_paid(kOffer)) << "what has been paid is too little for it";

    counter.set_balance(100);
    enter_again(), find_web_service();
    web.set_reply("useVoucherPay", R"({"retCode": 8, "retMsg": "今日已达上限"})");
    buy({kHandful});
    EXPECT_EQ(toast(), "今日已达上限");
}

TEST_F(RoadTest, WhatWaitedForAnotherPaymentWhenTheClientEndedIsSoldAgain) {
    enter_with(66, 0);
    counter.set_booking(true);
    for (const int32_t product : {kHandful, kHeap}) buy({product});
    ASSERT_TRUE(is_paid(kHeap));
    enter_again();
    EXPECT_TRUE(is_paid(kHandful));
    EXPECT_FALSE(is_paid(kHeap)) << "nobody sends it again";
}

TEST_F(RoadTest, AServiceThatStaysSilentIsAskedAboutAPaymentForTenMinutesAtMost) {
    enter_with(100, 0);
    for (const char* request : {"useVoucherPay", "getUserVoucher"}) web.set_reply(request, "<html>");
    buy({kHeap});
    const auto ask_for = [&](int minutes) {
        const size_t before = web.asked("getUserVoucher").size();
        for (int i = 0; i < 3 * minutes; ++i) pass(20), await_web();
        return web.asked("getUserVoucher").size() - before;
    };
    EXPECT_GT(ask_for(10), 9u);
    EXPECT_LT(ask_for(10), 5u);
}

TEST_F(RoadTest, NothingIsPaidTwiceWhenASlowServerSetsTheClockBack) {
    enter_with(1000, 0);
    servers.trouble.late = 5;
    buy({kMonthCard});
    set_server_time(get_local_time() - 4);
    buy({kMonthCard});
    EXPECT_EQ(paid.size(), 1u);
}

TEST_F(RoadTest, ABundleAndWhatLiesInItAreNotPaidTwice) {
    enter_with(1000, 0);
    constexpr int32_t kBundle = 110001, kMember = 101102;
    servers.trouble.late = 4;
    buy({kBundle}), buy({kMember});
    EXPECT_EQ(paid.size(), 1u);
}

TEST_F(RoadTest, WhatAPlayerWritesAddsNoField) {
    enter_with(100, 0);
    change_battle_bag().mNick = "X&money=0";
    buy({.product = 999, .price = 12, .extension = "1|2&grade_id=5+%#\n"});
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].product, 999);
    EXPECT_EQ(paid[0].cents, 1'200);
    EXPECT_EQ(paid[0].extension, "1|2&grade_id=5+%#\n");
    EXPECT_NE(web.asked("getOrderId")[0].find("role_name=X%26money%3d0&"), std::string::npos);
}

TEST_F(RoadTest, ACodeBringsItsRewardsOnce) {
    enter_with(0, 0);
    const auto redeem = [](const char* code) {
        use_gift_code(code);
        settle();
        return toast();
    };
    const int64_t gems = owned(ITM_MY_GEMS);
    use_gift_code("WELCOME");
    EXPECT_EQ(redeem("WELCOME"), "上一个兑换码还在核对，请稍候") << "a double tap isn't a second use";
    EXPECT_EQ(redeem("WELCOME"), "这个兑换码已经用过了");
    EXPECT_EQ(redeem("青砖城&user_id=5"), "这个兑换码不存在");
    EXPECT_EQ(owned(ITM_MY_GEMS), gems + 300);

    web.set_reply("useGift", R"({"retCode": 987654})");
    EXPECT_EQ(redeem("X"), "该兑换码无效");
    web.set_trouble(500);
    EXPECT_EQ(redeem("X"), "兑换失败");
}
