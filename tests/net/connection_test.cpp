#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/times.h"
#include "net/heartbeat.h"
#include "net/login_inf.h"
#include "protocol/building.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/server.h"
#include "tables/load_steps.h"
#include "tests/content.h"

namespace {

/// A player in the game, on the stand-in servers.
class InGame : public testing::Test {
protected:
    void SetUp() override {
        renew_session();
        use_game_content();
        load_all_tables();  // the servers fill an account from them
        servers.plug_in();
        add_all_messages(get_packet_mgr().catalogue);
        get_qvlogin_inf().role_id = servers.account.role_id;
        get_packet_mgr().msg_head_use_role();
        const auto game = jex_net().create(NET_GAME);
        game->SetHandler([this](const std::string&, int event, int, const std::string&) {
            events.push_back(event);
            if (event == NEVN_FIND_WRITE) JexSendMsgToS(JxMsgLgnBlockCS{});
        });
        heart = std::make_unique<HeartBeat>();
        node.on([this](const JxMsgLgnBlockSC&) {
            heart->set_connected();
            get_packet_mgr().resend_failed();
        });
        game->ConnectTo("127.0.0.1", 1);
        run(0.1);
        heart->start(0);
    }
    void TearDown() override {
        heart.reset();
        node.clear_sc_msg_cb();
        renew_session();
    }

    void run(double seconds) {
        for (int tick = 0; tick < static_cast<int>(seconds * 60 + 0.5); ++tick) {
            game_clock().step(1.0 / 60);
            jex_net().poll();
            heart->send_heart_beat();
        }
    }

    LogCapture log;
    StandIn servers;
    std::unique_ptr<HeartBeat> heart;
    QvMsgNode node;
    std::vector<int> events;
};

}  // namespace

TEST_F(InGame, ASlowServerIsNotALostOne) {
    servers.trouble.late = 8;
    for (int i = 0; i < 10; ++i) JexSendMsgToS(JxMsgNoticeCS{});
    run(30);
    EXPECT_FALSE(heart->reconnecting());
    servers.trouble.silent = true;
    run(8 + 12.5);
    EXPECT_TRUE(heart->reconnecting());
}

TEST_F(InGame, AnAnswerThatCantBeReadIsOneAllTheSame) {
    servers.trouble.silent = true;
    JexSendMsgToS(JxMsgNoticeCS{});
    EXPECT_TRUE(get_packet_mgr().awaits_answer(0));
    EXPECT_FALSE(get_packet_mgr().NtfReadMsgfromStm(NET_GAME, {.id = JxMsgNoticeSC::kId, .body = "ab"}));
    EXPECT_FALSE(get_packet_mgr().awaits_answer(0));
}

TEST_F(InGame, QuestionsWhoseAnswersGetLostAreAskedAgain) {
    std::vector<int32_t> heard;
    node.on([&](const JexBuildDetailMsgAck& building) { heard.push_back(building.mBuildingID); });
    bool swallows = true;
    servers.on([&](const JexBuildDetailMsg& ask) {
        if (ask.mBuildingID != 1 || !swallows) servers.push(JexBuildDetailMsgAck{.mBuildingID = ask.mBuildingID});
    });
    const auto asked = [&] { return servers.count_asked(JexBuildDetailMsg::kId); };
    for (const int32_t building : {1, 2}) JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = building});
    run(8);
    EXPECT_EQ(asked(), 2);
    swallows = false;
    run(30);
    EXPECT_EQ(heard, (std::vector<int32_t>{2, 1, 2})) << "an answer doesn't say whose it is";

    swallows = true;
    JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = 1});
    run(15);
    EXPECT_EQ(asked(), 4 + 2) << "the second repeat waits as long as the first";
    run(45);
    EXPECT_EQ(asked(), 4 + 3);
}

TEST_F(InGame, ALostAnswerDoesntHoldBackWhatIsPressedAfterTheNext) {
    const auto press = [&] {
        JexSendMsgToS(JexCastleUpMsg{});
        run(0.1);
        return servers.count_asked(CASTLE_UP_MSG);
    };
    bool swallows = true;
    servers.on([&](const JexCastleUpMsg&) {
        if (!swallows) servers.push(JexCastleUpMsgAck{});
    });
    EXPECT_EQ(press(), 1);
    EXPECT_EQ(press(), 1) << "it may still be answered";
    run(10);
    swallows = false;
    EXPECT_EQ(press(), 2);
    EXPECT_EQ(press(), 3);
}

TEST_F(InGame, WhatTwoWindowsAskInOneMomentGoesOutOnce) {
    const auto ask = [] { JexSendMsgToS(JexBuildDetailMsg{.mBuildingID = 1}); };
    ask();
    ask();
    run(0.1);
    EXPECT_EQ(servers.count_asked(JexBuildDetailMsg::kId), 1);
    ask();
    JexSendMsgToS(JxMsgSelectServiceCS{.mWholdId = 7});
    ask();  // the answer may be another one now
    run(0.1);
    EXPECT_EQ(servers.count_asked(JexBuildDetailMsg::kId), 3);
}

TEST_F(InGame, BeatsEveryThreeSecondsAndKnowsTheServersTime) {
    run(12.5);
    EXPECT_EQ(servers.count_asked(MSG_CS_HEART), 5);
    EXPECT_GT(get_server_time(), 0);
    EXPECT_GE(ping_figures().latest, 0);
    EXPECT_LT(ping_figures().latest, 100);
}

TEST_F(InGame, KilledServerComesBack) {
    run(1);
    JexSendMsgToS(JxMsgHistorySvrCS{});  // under way when the plug is pulled: never repeated
    servers.trouble.gone = true;
    EXPECT_TRUE(JexSendMsgToS(JxMsgNoticeCS{}));  // nobody knows yet, but it doesn't leave
    run(0.1);
    servers.asked.clear();
    EXPECT_FALSE(JexSendMsgToS(JxMsgSelectServiceCS{.mWholdId = 7}));
    EXPECT_TRUE(heart->reconnecting());
    run(10);
    EXPECT_TRUE(servers.asked.empty());

    servers.trouble.gone = false;
    run(5);
    EXPECT_FALSE(heart->reconnecting());
    const std::vector<int> first(servers.asked.begin(), servers.asked.begin() + 3);
    EXPECT_EQ(first, (std::vector<int>{BLOCK_CS_LOGIN, MSG_DEF_C2S_211, SELECET_SERVICE_MSG}));
    EXPECT_EQ(servers.count_asked(MSG_DEF_C2S_211), 1);
    EXPECT_EQ(servers.count_asked(MY_SERVER_CS_MSG), 0);
    EXPECT_GT(servers.count_asked(MSG_CS_HEART), 0);
}
