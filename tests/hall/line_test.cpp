#include <cmath>

#include "app/events.h"
#include "app/in_battle.h"
#include "app/screen_saver.h"
#include "hall/hall_test.h"
#include "protocol/idle_reward.h"

namespace {

/// A server that takes the line, and closes it at once or never says a word.
struct Door : Wire {
    explicit Door(bool closes) : news{{.kind = WireNews::Connected}} {
        if (closes) news.push_back({.kind = WireNews::Lost});
    }
    void send(Packet) override {}
    std::vector<WireNews> take_news() override { return std::exchange(news, {}); }
    std::vector<Packet> take_unsent() override { return {}; }

    std::vector<WireNews> news;
};

}  // namespace

TEST_F(HallTest, WhereNobodyIsWelcomedTheServerIsDialledMoreAndMoreRarely) {
    const struct {
        bool closes;
        std::vector<int> dials;  // seconds
        int last;
    } cases[] = {{true, {0, 1, 3, 7, 15, 23, 31}, 175}, {false, {0, 10, 30, 60, 90, 120, 150}, 180}};
    for (const auto& [closes, dials, last] : cases) {
        std::vector<int> dialled;
        jex_net().set_dialer([&, closes = closes, start = game_clock().steady()](const std::string&, int) {
            dialled.push_back(static_cast<int>(std::lround(game_clock().steady() - start)));
            return std::make_unique<Door>(closes);
        });
        NtfConnectGameServer("127.0.0.1", 1);
        pass(215);
        EXPECT_EQ(box(), "连接超时，请稍后再试");
        EXPECT_EQ(dialled.back(), last);
        dialled.resize(dials.size());
        EXPECT_EQ(dialled, dials);
    }
}

TEST_F(HallTest, ComesBackIntactAfterABreak) {
    enter_hall();
    Node* const scene = find("SCNcityBTN");
    servers.trouble.gone = true;
    pass(5);
    EXPECT_TRUE(find("NetRecon"));
    servers.account.items[ITM_MY_GOLD] = 7;  // spent on another device
    servers.trouble.gone = false;
    pass(4);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_EQ(text("GoldInf/txt_count"), "7");
    EXPECT_EQ(find("SCNcityBTN"), scene);
}

TEST_F(HallTest, ASlowWelcomeIsAwaited) {
    enter_hall();
    servers.trouble.gone = true;
    pass(5);
    servers.trouble = {.late = 6};
    pass(9);
    EXPECT_EQ(box(), "");
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_EQ(servers.count_asked(BLOCK_CS_LOGIN), 2);
}

TEST_F(HallTest, WhoWantsToLeaveIsHeardWhileTheLineIsMended) {
    enter_hall();
    servers.trouble.gone = true;
    pass(5);
    NtfApplyKeyBackEvn();
    pass(0.3);
    EXPECT_EQ(box(), "确定要离开游戏吗？");
    confirm();
    EXPECT_EQ(box(), "");
    EXPECT_TRUE(find("NetRecon"));
}

TEST_F(HallTest, AnswersThatWereLostBeforeTheHallStoodAreFetchedThen) {
    pass_gate();
    pass(0.2);
    servers.trouble.gone = true;
    pass(0.5);
    servers.trouble.gone = false;
    pass(6);
    EXPECT_TRUE(is_data_update());
    EXPECT_TRUE(text("GoldInf/txt_count").ends_with("万"));
}

TEST_F(HallTest, WhoIsKickedOutDoesntComeBackByHimself) {
    enter_hall();
    servers.push(MsgRepeatAcSC{});
    pass(0.5);
    EXPECT_TRUE(find("btn_ok"));
    events().raise(EVN_IN_BACKGROUND, true);
    game_clock().step(130);
    events().raise(EVN_IN_BACKGROUND, false);
    pass(3);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, WhoIsKickedOutOnHisWayInKeepsHisBox) {
    without_mood();
    pass_gate();
    pass(0.5);  // all has come, but nobody has looked yet
    servers.push(MsgRepeatAcSC{});
    pass(12);
    EXPECT_FALSE(is_data_update());
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, WhoIsRefusedAfterABreakDoesntKnockAgain) {
    enter_hall();
    servers.on([](const JxMsgLgnBlockCS&) { return JxMsgLgnBlockSC{.mRet = -2}; });
    for (const bool gone : {true, false, true}) {
        servers.trouble.gone = gone;
        pass(7);
    }
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
}

TEST_F(HallTest, AfterTwoMinutesAwayNoLineIsTrusted) {
    enter_hall();
    const auto logins_after = [this](double away, double clock_set) {
        for (int i = 0; i < 8; ++i) JexSendMsgToS(GJMsgCSGet{});  // their answers wait while nobody reads
        events().raise(EVN_IN_BACKGROUND, true);
        game_clock().step(away);
        game_clock().set_device(game_clock().device() + clock_set);
        events().raise(EVN_IN_BACKGROUND, false);
        pass(2);
        return servers.count_asked(BLOCK_CS_LOGIN);
    };
    EXPECT_EQ(logins_after(119, 3600), 1);
    EXPECT_EQ(logins_after(120.1, -3600), 2);
}

TEST_F(HallTest, APhoneThatSleptDuringABreakTriesAnew) {
    enter_hall();
    servers.trouble.gone = true;
    pass(7);
    servers.trouble = {.silent = true};
    pass(7);
    ASSERT_TRUE(find("NetRecon"));
    events().raise(EVN_IN_BACKGROUND, true);
    game_clock().step(600);
    events().raise(EVN_IN_BACKGROUND, false);
    pass(12);
    EXPECT_EQ(box(), "");
    servers.trouble = {};
    pass(25);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_EQ(box(), "");
}

TEST_F(HallTest, ABreakDuringABattleIsShownAfterIt) {
    enter_hall();
    set_battle_run(true);
    servers.trouble.gone = true;
    pass(7);
    EXPECT_FALSE(find("NetRecon"));
    set_battle_run(false);
    try_show_connect_wait();
    EXPECT_TRUE(find("NetRecon"));
}

TEST_F(HallTest, AServerThatTakesTheLineAndSaysNothingIsGivenUp) {
    enter_hall();
    servers.trouble.gone = true;
    pass(7);
    servers.trouble = {.silent = true};
    pass(190);
    EXPECT_FALSE(find("NetRecon"));
    EXPECT_TRUE(find("btn_ok"));
    const size_t asked = servers.asked.size();
    pass(10);
    EXPECT_EQ(servers.asked.size(), asked);
}
