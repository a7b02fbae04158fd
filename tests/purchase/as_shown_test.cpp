// A window can outlive what it shows: a day turns, an answer comes late, the player leaves and comes back. Whatever he
// presses then costs nothing that he wasn't shown.

#include <ctime>

#include "activity/events/windows.h"
#include "common/hub/city_windows.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/windows.h"
#include "protocol/good_gift.h"
#include "protocol/small_activities.h"
#include "standin/resets.h"
#include "standin/tavern/tavern.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/item_kinds.h"
#include "tables/tavern/ids.h"
#include "tests/paying_test.h"

namespace {

constexpr int32_t kScrolls = 103002, kWishCoins = 103008, kCrystals = 112000;

struct Outlived {
    const char* what;
    const char* pays;  // a touch on it, where it is still there at the end
    void (*show)(GameTest& game);
    void (*meanwhile)(GameTest& game);
};

void draw_ten_and_come_back(GameTest& game, int32_t tavern, const char* ten) {
    game.servers.trouble.late = 5;
    tap(ten), go_back();
    game.open(tavern);
}

void ask_for_temple_slot() {
    for (int i = 0; i < 4 && !find("CheckBox_diamond"); ++i) tap("ListView_40/rows/#1/cellItem1"), pass(0.5);
    tap("CheckBox_diamond");
}

void sell_gift_for(StandIn& servers, int32_t cents) {
    servers.on([cents](const JexMsgDTGiftDataMsg& ask) {
        return JexMsgDTGiftDataMsgAck{.mActID = ask.mActID,
                                      .mGiftList = {{.mGiftID = 7, .mRealPrice = cents, .mMaxTimes = 1}}};
    });
}

void pass_to_sunday_night(StandIn& servers) {
    while (get_week_day(now_seconds()) != 7) pass_days(servers);
    pass_time(servers, seconds_until_hour(0) - 300), pass(5);
}

const Outlived kOutlived[] = {
    {"a draw for a scroll, while the scrolls are being spent", "btn_one",
     [](GameTest& game) {
         game.open(SID_PUB_HIGH);
         tap("btn_one"), pass(6), tap("btn_ok"), pass(1);  // the free one
     },
     [](GameTest& game) { draw_ten_and_come_back(game, SID_PUB_HIGH, "btn_ten"); }},
    {"a wish for a coin, while the coins are", "Button_one", [](GameTest& game) { game.open(SID_PUB_WISH); },
     [](GameTest& game) { draw_ten_and_come_back(game, SID_PUB_WISH, "Button_ten"); }},
    {"a temple slot at the price of the one before", "Button_sure",
     [](GameTest&) { create_temple_view(1), pass(1), ask_for_temple_slot(); },
     [](GameTest& game) {
         game.servers.trouble.late = 4;
         tap("Button_sure"), tap_outside(), pass(0.5);
         ask_for_temple_slot(), pass(6);
     }},
    {"last week's hero", "chaos_page/Button_get",
     [](GameTest& game) {
         pass_to_sunday_night(game.servers);
         create_festival_view(), pass(1);
         tap("tabs/@英雄"), pass(1);
     },
     [](GameTest& game) {
         game.servers.on([](const CSLumChaosGift&) {});  // nobody hears of the next one
         pass_time(game.servers, 600), pass(10);
     }},
    {"the pass of a season that is over", "body/Button_buy",
     [](GameTest&) {
         createHuoyueMilingView(), pass(1);
         tap("Button_buy"), pass(0.5);
     },
     [](GameTest& game) { pass_days(game.servers, 3), pass(4); }},
    {"a deal whose countdown has ended", "ListView_1/#0/Button_buy",
     [](GameTest& game) {
         game.servers.on([](const MsgCSDayBUY&) { return MsgSCDayBUY{.mDatas = {{150201, 0}}, .mRefTM = 70}; });
         game.reconnect();
         create_view_daily_buy(), pass(1);
     },
     [](GameTest& game) {
         game.servers.on([](const MsgCSDayBUY&) {});
         pass(70);
     }},
    {"a gift whose price the server has raised", "ListView_2/#0/Button_get",
     [](GameTest& game) {
         sell_gift_for(game.servers, 3'000);
         sendDynamicGiftListMsg(), pass(1);
         createDynamicGiftView(DYNAMIC_GIFT_MATERIAL), pass(1);
         EXPECT_EQ(text("ListView_2/#0/Button_get"), "30代金券");
     },
     [](GameTest& game) { sell_gift_for(game.servers, 6'000); }},
};

class PaidAsShown : public PayingTest, public testing::WithParamInterface<Outlived> {};

}  // namespace

TEST_P(PaidAsShown, OrNotAtAll) {
    SCOPED_TRACE(GetParam().what);
    const PaidSoFar& paid = account.of<PaidSoFar>();
    enter([&] {
        web_counter_of(account)->set_balance(10'000);
        for (const int32_t item : {kScrolls, kWishCoins}) account.items[item] = 10;
        account.items[ITM_MY_GEMS] = 10'000, account.items[kCrystals] = 14;
        account.of<Tavern>().wished[PUB_WISH] = 1302;
    });
    settle();
    GetParam().show(*this);
    ASSERT_TRUE(find(GetParam().pays)) << describe_screen();
    GetParam().meanwhile(*this);
    const int64_t gems = account.items[ITM_MY_GEMS], cents = paid.cents;
    if (find(GetParam().pays)) tap(GetParam().pays), settle();
    pass(12);
    EXPECT_EQ(account.items[ITM_MY_GEMS], gems);
    EXPECT_EQ(paid.cents, cents);
    EXPECT_TRUE(paid.in_vain.empty()) << "it wasn't on sale any more";
}

INSTANTIATE_TEST_SUITE_P(, PaidAsShown, testing::ValuesIn(kOutlived),
                         [](const auto& shown) { return "Case" + std::to_string(shown.index); });
