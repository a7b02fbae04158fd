// What a line does to the player: it is slow, it breaks, and its news come in another order.

#include "battle/world/world.h"
#include "common/hub/tab_scene.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/friends.h"
#include "protocol/relic_run.h"
#include "protocol/territory_tax.h"
#include "purchase/road.h"
#include "ranking/boards.h"
#include "ranking/ranking.h"
#include "ranking/windows.h"
#include "social/card/player_card.h"
#include "standin/relic_run/relic_run.h"
#include "standin/till.h"
#include "standin/web_counter.h"
#include "tables/guild/ids.h"
#include "tables/hall/ids.h"
#include "tables/instances/ids.h"
#include "tables/relic_run/ids.h"
#include "tables/social/ids.h"
#include "tables/tavern/ids.h"
#include "tables/territory/ids.h"
#include "tests/game_test.h"
#include "tests/paying_test.h"

namespace {

using Weather = GameTest;

TEST_F(Weather, WindowsFillEvenIfTheLineBreaksBeforeTheirAnswer) {
    enter();
    const struct {
        std::function<void()> open;
        const char* label;
    } cases[] = {
        {[] { createRankMainUI(); }, "item_1/Label_name"},
        {[] { open_board(monument_boards()[0]); }, "top_node/Image_1/Label_name"},
        {[] { createRankRewardUI(monument_boards()[0]); }, "ListView_1/rows/#0"},
        {[] { createPlayerInfoView(11'000'001); }, "Label_name"},
        {[this] { open(SID_CHAL); }, "ListView_167/#1/Label_num"},
        {[this] { open(SID_TEST); }, "rows/#1"},
        {[this] { open(SID_SKY); }, "Panel_1/Label_level"},
    };
    for (const auto& [open, label] : cases) {
        open(), pass(1);
        const std::string known = find(label) ? text(label) : "";
        go_back(), pass(0.5);
        servers.trouble.silent = true;
        open(), pass(0.3);
        servers.trouble.silent = false;
        reconnect();
        pass(1);
        EXPECT_TRUE(find(label)) << label;
        if (find(label)) EXPECT_EQ(text(label), known) << label;
        go_back(), pass(0.5);
    }
}

TEST_F(Weather, NothingOpensWhenThePlayerHasGoneOn) {
    enter();
    switch_bottom_button("cityBTN"), pass(0.5);
    for (const int32_t system : {SID_UNION, SID_MINE}) {
        const std::string before = describe_screen();
        servers.trouble.late = 6;
        open(system), pass(5.5);
        switch_bottom_button("batBTN"), pass(4);
        servers.trouble.late = 0;
        switch_bottom_button("cityBTN"), pass(3);
        EXPECT_TRUE(describe_screen().starts_with(before)) << system << describe_screen();
    }
    servers.trouble.late = 0.5;
    open(SID_UNION), open(SID_UNION), pass(3);
    servers.trouble.late = 0;
    go_back(), pass(0.5);
    EXPECT_FALSE(find("btn_info")) << "one home";
}

TEST_F(Weather, AReviveIsPaidOnceHoweverOftenItsBoxIsOpened) {
    enter([&] {
        RelicVisit& visit = relic_visit(servers);
        visit.way = {3}, visit.record.mCasleHP = 0, visit.record.mfreeN = 0;
        account.items[102011] = 5;
    });
    open(SID_CSD), wait_for("YjMapLay"), pass(0.3);
    servers.trouble.late = 2;
    for (int i = 0; i < 3; ++i) tap("btnTicket"), tap("btnGO"), pass(0.2);
    pass(5);
    EXPECT_EQ(asked<QvYJCSBuyTicket>(), 1) << toast();
}

/// His lost touch has spent the scrolls, or what was free.
TEST_F(Weather, NobodyPaysMoreThanHisButtonSaysThoughTheLineBreaks) {
    constexpr int32_t kHighTicket = 103002;
    enter([&] { account.items[kHighTicket] = 10, account.items[ITM_MY_GEMS] = 10'000; });
    for (const auto& [system, button] : {std::pair(SID_PUB_HIGH, "btn_ten"), {SID_FASTGUAJI, "Button_8"}}) {
        open(system), pass(1);
        servers.trouble.late = 1;
        tap(button);
        servers.trouble = {.gone = true};
        for (int touches = 0; touches < 12 && find(button); ++touches) {
            if (touches == 3) servers.trouble = {};
            const std::string says = text(button);
            const int64_t held = account.items[ITM_MY_GEMS];
            tap(button), pass(0.7);
            const int64_t paid = held - account.items[ITM_MY_GEMS];
            EXPECT_TRUE(paid <= 0 || says.find(std::to_string(paid)) != says.npos) << says << ": " << paid;
        }
        close_rewards(), go_back(), pass(0.5);
    }
}

TEST_F(Weather, QuickFingersReachEveryFriend) {
    enter();
    open(SID_FRIEND), pass(1);
    servers.trouble.late = 0.4;
    for (int i = 0; i < 4; ++i) tap("ListView_39/rows/#" + std::to_string(i) + "/Button_send");
    pass(3);
    EXPECT_EQ(asked<JxSendFriendsShipMsg>(), 4);
}

TEST_F(Weather, NothingLiesOverAStageThatBegins) {
    enter();
    servers.trouble.late = 1.5;
    tap("btnStart"), tap("taskBtn"), pass(3.5);
    servers.trouble.late = 0;
    EXPECT_TRUE(GetBattleWorld("batMain"));
    EXPECT_FALSE(find("tab_btn1"));
}

/// Whoever marks a request as a question by mistake has it repeated after a break.
TEST_F(Weather, QuestionsChangeNothing) {
    enter();
    const auto items = account.items;
    const MessageCatalogue& all = get_packet_mgr().catalogue;
    for (const MessageType* type : all.all()) {
        if (!all.is_question(type->id)) continue;
        Packet ask{.id = type->id};
        Stream body = Stream::writer(ask.body);
        type->stream(type->make().get(), body);
        servers.answer(ask);
        EXPECT_EQ(account.items, items) << type->name;
    }
}

using PayingWeather = PayingTest;

TEST_F(PayingWeather, AThingIsPaidOnceThoughItsDeliveryIsSlow) {
    int paid = 0;
    on_payment(servers, [&](const Payment&) { ++paid; });
    enter([&] { web_counter_of(account)->set_balance(1000); });
    settle();
    servers.trouble.late = 4;
    const Purchase offer{.product = 250001};
    for (int i = 0; i < 3; ++i) buy_mall_gift(offer), settle();
    EXPECT_EQ(paid, 1);
    pass(5);
    servers.trouble.late = 0;
    buy_mall_gift(offer), settle();
    EXPECT_EQ(paid, 2) << "delivered, so it may be bought again";
}

}  // namespace
