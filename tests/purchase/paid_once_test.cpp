// Whatever is sold is paid once, however late the news of it is, and also where it is lost.

#include "activity/celebration/state.h"
#include "activity/events/windows.h"
#include "activity/hunt/windows.h"
#include "app/voucher.h"
#include "common/popups/reward_window.h"
#include "gifts/mall/mall.h"
#include "gifts/pass_card.h"
#include "gifts/welfare/welfare.h"
#include "gifts/windows.h"
#include "protocol/celebration.h"
#include "protocol/gift.h"
#include "protocol/goddess.h"
#include "protocol/hero.h"
#include "protocol/mall.h"
#include "protocol/pass_card.h"
#include "protocol/patrol.h"
#include "protocol/shop.h"
#include "protocol/tarot.h"
#include "protocol/tavern.h"
#include "protocol/turntable.h"
#include "standin/activity/rounds.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"
#include "tables/item.h"
#include "tables/purchase/ids.h"
#include "tables/shop/ids.h"
#include "tables/tavern/ids.h"
#include "tests/paying_test.h"

namespace {

/// Where something is sold: its window, and the touches that lead to its price. The last of them pays.
struct Offer {
    const char* what;
    int32_t system;  // opens it, unless there is a function
    std::vector<const char*> touches;
    std::function<void()> open = {};
    int32_t event = 0;  // in whose time it is sold
};

const Offer kOffers[] = {
    {"a month card",
     0,
     {"card2/GetBTN"},
     [] { createFuLiMainView(F_CARD_ID, CardSale::Direct); }},  // first, since other payments bring it too
    {"a pack of the day", G_XLLB_SYS_ID, {"ListView_1/#1/Button_get"}},
    {"diamonds", SID_MAll_ZS, {"ListView/#3"}},
    {"the pass", G_MLLB_SYS_ID, {"Button_buy", "Button_buy"}},
    {"the fund", G_JJLB_SYS_ID, {"Button_32"}},
    {"an investment", G_TZLB_SYS_ID, {"Button_get"}},
    {"the subscription", 0, {"ListView_1/#0/Button_buy"}, create_tqmonth_view},
    {"the lifetime card", 0, {"ListView_1/#0/Button_buy"}, create_yjcard_view},
    {"the super privilege", 0, {"ListView_1/#0/Button_buy"}, create_supertq_view},
    {"a deal of the day", 0, {"ListView_1/#0/Button_buy"}, create_view_daily_buy},
    {"ten heroes", G_SLZX_SYS_ID, {"Button_buy"}},
    {"a novice's pack", G_XSLB_SYS_ID, {"ListView_1/#0/Button_buy"}},
    {"the membership", F_HYTQ_ID, {"Button_buy1"}},
    {"the first payment", SID_SCHD, {"Button_get"}},
    {"a week card", 0, {"Button_buy", "Button_buy"}, [] { createActWeekCardView(1); }},
    {"a trial's gift", 50404, {"Button_gift", "Button_buy"}},
    {"a patrol's pack",
     0,
     {"ListView_1/?便装出巡/Button_buy"},
     [] { createActXunShiItemView(XUN_SHI_GIFT); },
     ACT_XUNS_ID},
    {"the goddess's pack", ACT_NSZF_ID, {"btn_more", "ListView_1/?虔诚的供品/Button_buy"}, {}, ACT_NSZF_ID},
    {"a turntable's keys", ACT_TCCL_ID, {"Button_gift", "ListView_1/?一串铜钥/Button_buy"}, {}, ACT_TCCL_ID},
    {"keys for the hunt", 0, {"ListView/?一串钥匙/Button_buy"}, createTreasureTHView, ACT_YJXB_ID},
    {"a hero of chaos", 0, {"Button_get"}, createChaosGiftView, ACT_HDYX_ID},
    {"the festival's hero", 0, {"tabs/@英雄", "chaos_page/Button_get"}, create_festival_view},
    {"the festival's card",
     0,
     {"tabs/@周卡", "card_page/Button_buy", "ActWeekCardBuyView/Button_buy"},
     create_festival_view},
    {"a festival's ware", 0, {"one_yuan/#0/Button_buy"}, create_festival_view},
};

/// Where diamonds, tickets and coins are spent, and the request that spends them.
struct Spending {
    Offer where;
    int request;
};

const Spending kSpendings[] = {
    {{"a shop's goods", SID_SHOP, {"itemList/#1", "btn_buy"}}, JexMsgShopBuy::kId},
    {{"a draw", SID_PUB_HIGH, {"btn_ten"}}, JexMsgRecruit::kId},
    {{"a call", SID_PUB_RACE, {"Button_call"}}, JexMsgRecruit::kId},
    {{"an exchange", SID_PUB_RACE, {"Image_btn/@英雄置换", "ListView_2/#0/#0/#0", "Button_zh"}}, JexHeroZHMsg::kId},
    {{"a level of the pass", G_MLLB_SYS_ID, {"rows/#6/Button_198_0"}}, JexMsgPassCardPointBuyMsg::kId},
    {{"levels of the pass", 0, {"Button_js", "Button_sure", "CommonWindow/btn_ok"}, [] { createMallUI(Sub_View_TXZ); }},
     JexMsgPassCardPointBuyMsg::kId},
    {{"a gift of the nobles", SID_MIN_WANG, {"reward_bg2/Button_get", "CommonWindow/btn_ok"}}, JexMsgVipBuyRewMsg::kId},
    {{"a mask", ACT_PYRAMID_ID, {"Button_get"}}, JexMsgActPyramidGetMsg::kId},
    {{"a walk", ACT_XUNS_ID, {"Button_op"}, {}, ACT_XUNS_ID}, JexMsgActXunShiOpMsg::kId},
    {{"a blessing", ACT_NSZF_ID, {"Button_one"}, {}, ACT_NSZF_ID}, JexMsgActGoddessOpMsg::kId},
    {{"a goddess's pack", ACT_NSZF_ID, {"btn_more", "ListView_1/?一捧祝福币/Button_buy"}, {}, ACT_NSZF_ID},
     JexMsgActTurntableBuyMsg::kId},
    {{"a turn of the wheel", ACT_TCCL_ID, {"Image_click"}, {}, ACT_TCCL_ID}, JexMsgActTurntableOpMsg::kId},
    {{"a card", ACT_MYTL_ID, {"Button_zb"}, {}, ACT_MYTL_ID}, JexMsgActTarotOpMsg::kId},
};

/// What happens to the news of a payment.
enum class News { Slow, RecordSlow, AnswerLost, Refused, LineBroken, ClientEnded };

class SpentOnce : public PayingTest {
protected:
    void go_to(const Offer& offer) {
        if (offer.open) {
            offer.open();
        } else {
            open(offer.system);
        }
        pass(1.5);
        for (size_t i = 0; i + 1 < offer.touches.size(); ++i) {
            if (find(offer.touches[i])) tap(offer.touches[i]);  // not where it is sold
        }
    }
};

class PaidOnce : public SpentOnce, public testing::WithParamInterface<News> {
protected:
    /// As somebody does to whom nothing seems to happen. What has been sold meanwhile isn't there any more.
    static void press(const Offer& offer, int times) {
        for (; times > 0; --times) {
            if (find(offer.touches.back())) tap(offer.touches.back());
            settle();
        }
    }
    void lose_news(const Offer& offer) {
        servers.trouble.late = 60;
        press(offer, 2);
        servers.trouble.late = 0;  // what is on its way goes with its line
        if (GetParam() == News::LineBroken) {
            reconnect();
        } else {
            enter_again();
        }
        find_web_service();
        go_to(offer);
    }
    /// It is delivered, and nobody has said yet how often he has had it. Then the line breaks, too.
    void come_back_before_record(const Offer& offer) {
        servers.trouble.late = 2;
        press(offer, 1);
        servers.trouble.late = 12;
        pass(6);
        for (const bool broken : {false, true}) {
            if (broken) reconnect();
            for (int touches = 0; touches < 9 && is_reward_window_show(); ++touches) tap_outside();
            go_to(offer);
            press(offer, 1);
        }
        servers.trouble.late = 0;
    }
    void trouble(const Offer& offer) {
        switch (GetParam()) {
            case News::Slow:
                servers.trouble.late = 2;
                press(offer, 8);
                servers.trouble.late = 0;
                return;
            case News::RecordSlow: return come_back_before_record(offer);
            case News::AnswerLost: web.set_reply("useVoucherPay", WebService::kLost); break;
            case News::Refused: web.set_reply("useVoucherPay", R"({"retCode": 3, "retMsg": "余额不足"})"); break;
            case News::LineBroken:
            case News::ClientEnded: return lose_news(offer);
        }
        press(offer, 1);
        web.set_reply("useVoucherPay", "");
    }
};

}  // namespace

TEST_P(PaidOnce, WhateverHappensToTheNews) {
    int payments = 0;
    on_payment(servers, [&](const Payment&) { ++payments; });
    enter([&] {
        web_counter_of(account)->set_balance(1'000'000);
        account.of<JexMsgSLZXDataMsgAck>().mSelectID = 2;  // the free box is taken, the others are for sale
    });
    for (const Offer& offer : kOffers) {
        SCOPED_TRACE(offer.what);
        if (offer.event) pass_to_event(servers, offer.event), pass(5);
        payments = 0;
        go_to(offer);
        EXPECT_TRUE(sees("代金券") || sees("钻石券")) << "the price names the purse";
        trouble(offer);
        press(offer, 1);
        EXPECT_GE(payments, 1) << toast() << describe_screen();
        EXPECT_TRUE(account.of<PaidSoFar>().too_often.empty());
        EXPECT_TRUE(account.of<PaidSoFar>().in_vain.empty());
        account.of<PaidSoFar>().too_often.clear();
        enter_again();
        find_web_service();
        const Subscription balance = req_my_voucher();
        settle();
    }
}

INSTANTIATE_TEST_SUITE_P(, PaidOnce,
                         testing::Values(News::Slow, News::RecordSlow, News::AnswerLost, News::Refused,
                                         News::LineBroken, News::ClientEnded));

/// Also where he closes the window and opens it again, and where the line breaks behind the request: then nobody has
/// told him yet what became of it.
TEST_F(SpentOnce, HoweverOftenItIsPressedBeforeTheAnswer) {
    enter([&] {
        for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
            if (item.mItemID / 10'000 == 10) account.items[item.mItemID] = 100'000;
        }
    });
    settle();
    pay_for(servers, {getPassCardData()->product()});  // only then its levels are for sale
    for (const auto& [where, request] : kSpendings) {
        SCOPED_TRACE(where.what);
        if (where.event) pass_to_event(servers, where.event), pass(5);
        go_to(where);
        const int before = servers.count_asked(request);
        servers.trouble.late = 4;
        tap(where.touches.back());
        if (find(where.touches.back())) tap(where.touches.back());
        for (const bool broken : {false, true}) {
            if (broken) reconnect();
            go_to(where);
            if (find(where.touches.back())) tap(where.touches.back());
        }
        servers.trouble.late = 0;
        pass(5);
        EXPECT_EQ(servers.count_asked(request), before + 1);
        enter_again();
    }
}
