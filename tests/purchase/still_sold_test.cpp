// What a window offers can be bought, whatever the server has left out, told late or told twice.

#include "activity/celebration/windows.h"
#include "gifts/daily_deals.h"
#include "gifts/gift_pages.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/windows.h"
#include "net/heartbeat.h"
#include "protocol/gift.h"
#include "protocol/goddess.h"
#include "protocol/patrol.h"
#include "protocol/small_activities.h"
#include "protocol/turntable.h"
#include "purchase/offers.h"
#include "standin/activity/celebration.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/activity/ids.h"
#include "tests/paying_test.h"

namespace {

class StillSold : public PayingTest {
protected:
    StillSold() {
        without_mood();
        on_payment(servers, [this](const Payment&) { ++payments; });
    }
    void enter_rich() {
        enter([&] { web_counter_of(account)->set_balance(100'000); });
        settle();
    }
    /// The last of them pays.
    void buy(const std::vector<const char*>& touches) {
        payments = 0;
        for (const char* touch : touches) tap(touch), pass(0.5);
        settle();
    }

    int payments = 0;
};

/// What the server renews at night.
struct Renewed {
    const char* what;
    void (*wait_for_last_day)(StandIn& servers);
    void (*open)();
    std::vector<const char*> touches;
};

const Renewed kRenewed[] = {
    {"a pack of the day", [](StandIn&) {}, [] { createDailyGiftView(); }, {"ListView_1/#1/Button_get"}},
    {"the whole selection", [](StandIn&) {}, createMRJXGiftView, {"Button_all"}},
    {"the next season's pass",
     [](StandIn& servers) { pass_days(servers, 2); },
     createHuoyueMilingView,
     {"Button_buy", "body/Button_buy"}},
    {"what the next period has for novices",
     [](StandIn& servers) { pass_to_celebration(servers, 1, 7); },
     createNoviceGiftView,
     {"ListView_1/#0/Button_buy"}},
};

}  // namespace

TEST_F(StillSold, ThoughItsNewDayBeginsALittleLater) {
    constexpr int kLate = 10;  // behind the client's clock, and behind the day that the deals announce
    servers.on([](const JxMsgHeartCS& beat) {
        return JxMsgHeartSC{beat.mKeepNum, beat.mPingMsec, static_cast<int32_t>(now_seconds()) + kLate};
    });
    servers.on([](const MsgCSDayBUY&) { return MsgSCDayBUY{.mRefTM = (daily_reset_in() + 86'400 - kLate) % 86'400}; });
    enter_rich();
    for (const Renewed& offer : kRenewed) {
        SCOPED_TRACE(offer.what);
        offer.wait_for_last_day(servers);
        pass_time(servers, daily_reset_in() - 30);
        pass(4);
        offer.open();
        pass(45);
        buy(offer.touches);
        EXPECT_EQ(payments, 1) << toast() << describe_screen();
        EXPECT_TRUE(account.of<PaidSoFar>().in_vain.empty());
        enter_again();
        find_web_service();
        settle();
    }
}

TEST_F(StillSold, ThoughTheServerFirstListsWhatHasEnded) {
    enter_rich();
    createDailyGiftView(), pass(1);
    pass_time(servers, daily_reset_in() - 30), pass(4);
    const auto now = static_cast<int32_t>(now_seconds());
    const auto action = [now](int id, int end) {
        return DynamicActivity{id, "存货", 1, DYNAMIC_GIFT_MATERIAL, 1, now - 60, now + end};
    };
    std::vector<DynamicActivity> actions{action(1, 30), action(2, 7'200)};
    servers.on([&](const JexMsgDTGiftListMsg&) { return JexMsgDTGiftListMsgAck{.mActList = actions}; });
    sendDynamicGiftListMsg(), pass(1);
    const std::vector<DailyDeal> deals = daily_deals().deals;
    const std::vector<GiftMallItem> packs = getGiftMallData(GIFT_PAGE_DAY)->mItemList;
    servers.on([&](const MsgCSDayBUY&) { return MsgSCDayBUY{.mDatas = deals}; });
    servers.on(
        [&](const JexMsgGiftMallMsg& ask) { return JexMsgGiftMallMsgAck{.mType = ask.mType, .mItemList = packs}; });
    pass(60);
    for (const int32_t product : {deals[0].mGiftID, static_cast<int32_t>(packs[0].mGiftID)})
        EXPECT_EQ(offer_now(product), "") << "it was yesterday's";

    servers.answer_as_usual<MsgCSDayBUY>();
    servers.answer_as_usual<JexMsgGiftMallMsg>();
    actions = {action(2, 7'200), action(3, 7'200)};
    pass(120);
    EXPECT_GT(daily_deals().end, get_local_time());
    EXPECT_GT(getGiftMallData(GIFT_PAGE_DAY)->end, get_local_time());
    EXPECT_TRUE(getDynamicGiftByID(3));
}

TEST_F(StillSold, ThoughAnotherActionHadTheSameGift) {
    enter_rich();
    const auto now = static_cast<int32_t>(now_seconds());
    DynamicGift gift{.mGiftID = 160102, .mRealPrice = 1200, .mMaxTimes = 1};
    servers.on([=](const JexMsgDTGiftListMsg&) {
        const auto action = [=](int id, int end) {
            return DynamicActivity{id, "存货", 1, DYNAMIC_GIFT_MATERIAL, 1, now - 60, now + end};
        };
        return JexMsgDTGiftListMsgAck{.mActList = {action(1, 20), action(2, 7200)}};
    });
    servers.on([&](const JexMsgDTGiftDataMsg& ask) {
        return JexMsgDTGiftDataMsgAck{.mActID = ask.mActID, .mGiftList = {gift}};
    });
    on_payment(servers, [&](const Payment&) { ++gift.mPaidTimes; });
    sendDynamicGiftListMsg(), pass(30);
    createDynamicGiftView(DYNAMIC_GIFT_MATERIAL), pass(1);
    buy({"ListView_2/#0/Button_get"});
    EXPECT_EQ(payments, 1) << toast();
    EXPECT_TRUE(dimmed("ListView_2/#0/Button_get")) << "it was the only one";
}

TEST_F(StillSold, AndPromisedOnceThoughTheServerListsOnlyWhatWasHad) {
    servers.on([](const JexMsgGiftMallMsg& ask) { return JexMsgGiftMallMsgAck{.mType = ask.mType}; });
    enter_rich();
    createZuanShiGiftView(), pass(1);
    EXPECT_TRUE(find("ListView/#3/Image_log")) << "the first time brings twice as many";
    buy({"ListView/#3"});
    EXPECT_EQ(payments, 1);
    EXPECT_FALSE(find("ListView/#3/Image_log"));
}

TEST_F(StillSold, OneTouchAfterARefusal) {
    const struct {
        int32_t event;
        const char *packs, *pack;
    } cases[] = {
        {ACT_XUNS_ID, "btnGift", "ListView_1/?便装出巡/Button_buy"},
        {ACT_NSZF_ID, "btn_more", "ListView_1/?虔诚的供品/Button_buy"},
        {ACT_TCCL_ID, "Button_gift", "ListView_1/?一串铜钥/Button_buy"},
    };
    enter_rich();
    for (const auto& [event, packs, pack] : cases) {
        SCOPED_TRACE(event);
        pass_to_event(servers, event), pass(5);
        open(event), tap(packs), pass(1);
        servers.on([](const JexMsgActXunShiDataMsg&) {});  // nobody hears of the next round
        servers.on([](const JexMsgActGoddessDataMsg&) {});
        servers.on([](const JexMsgActTurntableDataMsg&) {});
        const int64_t round = start_of_round(event);
        while (start_of_round(event) == round || !event_runs(event)) pass_time(servers, 86'400);
        pass(60);
        servers.answer_as_usual<JexMsgActXunShiDataMsg>();
        servers.answer_as_usual<JexMsgActGoddessDataMsg>();
        servers.answer_as_usual<JexMsgActTurntableDataMsg>();
        buy({pack});
        EXPECT_EQ(toast(), "礼包已更新，请重新查看");
        buy({pack});
        EXPECT_EQ(payments, 1) << toast() << describe_screen();
        enter_again(), find_web_service(), settle();
    }
}
