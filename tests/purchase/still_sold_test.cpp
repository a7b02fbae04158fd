// What a window offers can be bought, whatever the server has left out, told late or told twice.

#include "gifts/windows.h"
#include "protocol/gift.h"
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

TEST_F(StillSold, AndPromisedOnceThoughTheServerListsOnlyWhatWasHad) {
    servers.on([](const JexMsgGiftMallMsg& ask) { return JexMsgGiftMallMsgAck{.mType = ask.mType}; });
    enter_rich();
    createZuanShiGiftView(), pass(1);
    EXPECT_TRUE(find("ListView/#3/Image_log")) << "the first time brings twice as many";
    buy({"ListView/#3"});
    EXPECT_EQ(payments, 1);
    EXPECT_FALSE(find("ListView/#3/Image_log"));
}
