#include <chrono>
#include <thread>

#include "common/hub/hub.h"
#include "engine/button.h"
#include "hall/hall_test.h"
#include "net/sockets.h"
#include "protocol/battle.h"
#include "protocol/idle_reward.h"
#include "protocol/mall.h"
#include "standin/listener.h"
#include "tables/hall/ids.h"
#include "tables/purchase/ids.h"

namespace {

struct RequestTest : HallTest {
    bool is_off(std::string_view path) {
        const auto* button = dynamic_cast<Button*>(find(path));
        return !button || button->dimmed();
    }

    /// Lets both ends of real sockets work while the game's clock stands still, so no machine is too slow for it.
    template <class Done>
    void talk_until(Done done) {
        const auto hopeless = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        while (!done()) {
            ASSERT_LT(std::chrono::steady_clock::now(), hopeless);
            if (listener) listener->poll();
            jex_net().poll();
            std::this_thread::yield();
        }
    }
    static bool connected() { return jex_net().GetNet(NET_GAME)->connected(); }

    std::optional<Listener> listener;
};

}  // namespace

TEST_F(RequestTest, ButtonsComeBackAfterABreakAndNothingIsAskedTwice) {
    enter_hall();
    struct {
        std::function<void()> open;
        const char* button;
        int request;
    } const cases[] = {
        {[] {}, "btnStart", BatMsgCSStart::kId},
        {[this] { tap("btnJinB"); }, "QvOffBox/ok", GJMsgCSPick::kId},
        {[] { get_main_ctrl().onGoToMoudle(SID_FASTGUAJI); }, "Button_8", FastMsgCSUseReq::kId},
    };
    for (const auto& [open, button, request] : cases) {
        SCOPED_TRACE(button);
        open();
        pass(1);
        servers.trouble.silent = true;
        tap(button);
        pass(0.5);
        tap(button);
        EXPECT_TRUE(is_off(button));

        servers.trouble = {.gone = true};
        pass(7);
        EXPECT_TRUE(is_off(button)) << "nobody knows whether it was done";
        servers.trouble = {};
        pass(4);
        EXPECT_FALSE(find("NetRecon"));
        EXPECT_FALSE(is_off(button));
        EXPECT_EQ(servers.count_asked(request), 1);
    }
}

TEST_F(RequestTest, ARequestThatNeverLeftKeepsItsButtonUntilItIsAnswered) {
    enter_hall();
    get_main_ctrl().onGoToMoudle(SID_FASTGUAJI);
    pass(0.5);
    servers.trouble.gone = true;
    tap("Button_8");
    pass(12);
    servers.trouble = {.late = 1};
    while (servers.count_asked(FastMsgCSUseReq::kId) == 0) pass(0.1);
    pass(0.7);
    EXPECT_TRUE(is_off("Button_8"));
    pass(0.5);
    EXPECT_FALSE(is_off("Button_8"));
    EXPECT_EQ(servers.count_asked(FastMsgCSUseReq::kId), 1);
}

TEST_F(RequestTest, WhateverIsLostAButtonWorksAgain) {
    without_mood();
    enter_hall();
    pass(70);
    const auto fail = [this]<Message M>(SystemId window, const char* button, const M&) {
        SCOPED_TRACE(button);
        servers.on([](const M&) {});
        get_main_ctrl().onGoToMoudle(window);
        pass(0.5);
        tap(button);
        pass(12);  // what is asked about it then gets lost, too
        const std::string told = toast();
        servers.answer_as_usual<M>();
        pass(60);
        const int before = servers.count_asked(M::kId);
        tap(button);
        EXPECT_EQ(servers.count_asked(M::kId), before + 1);
        close_rewards();
        go_back();
        return told;
    };
    fail(SID_CASH_COW, "item1", JexMsgCashCowMsg{});  // its window asks by the same kind
    EXPECT_EQ(fail(SID_FASTGUAJI, "Button_8", FastMsgCSUseReq{}), "上一次操作还在处理，请稍候");
}

TEST_F(RequestTest, AServerIsKilledAndStartedAgain) {
    without_mood();
    enter_hall();
    tap("btnJinB");
    pass(1);
    listener.emplace(servers);
    const int port = listener->port();
    jex_net().set_dialer(socket_dialer());
    bool welcome = false;
    const auto heard = wait_for_message([&](const JxMsgLgnBlockSC&) { welcome = true; });
    NtfConnectGameServer("127.0.0.1", port);
    talk_until([&] { return welcome; });
    pass(0.5);
    talk_until([] { return !get_packet_mgr().awaits_answer(0); });

    servers.trouble.silent = true;  // it takes the request, and dies with it
    tap("QvOffBox/ok");
    // Behind this all has left: what was still on its way would find the line dead before the finger does.
    const auto last_words = servers.count_asked(GJMsgCSGet::kId);
    JexSendMsgToS(GJMsgCSGet{});
    talk_until([&] { return servers.count_asked(GJMsgCSGet::kId) > last_words; });
    EXPECT_EQ(servers.count_asked(GJMsgCSPick::kId), 1);
    EXPECT_TRUE(is_off("QvOffBox/ok"));
    listener.reset();
    talk_until([] { return !connected(); });
    EXPECT_TRUE(find("NetRecon"));

    servers.trouble = {};
    listener.emplace(servers, port);
    pass(1.1);
    talk_until([] { return !find("NetRecon"); });
    for (int moments = 0; is_off("QvOffBox/ok") && moments < 20; ++moments) {
        pass(0.1);
        talk_until([] { return !get_packet_mgr().awaits_answer(0); });
    }
    pass(0.5);  // until touches are taken again
    tap("QvOffBox/ok");
    talk_until([&] { return !find("QvOffBox"); });
    EXPECT_EQ(servers.count_asked(GJMsgCSPick::kId), 2);
}
