// What a window offers can be bought, whatever the server has left out, told late or told twice.

#include "gifts/records/dynamic_gifts.h"
#include "gifts/windows.h"
#include "protocol/gift.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "standin/web_counter.h"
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

}  // namespace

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
    sendDynamicGiftListMsg(), pass(1);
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
