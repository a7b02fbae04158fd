#include "net/sockets.h"

#include <gtest/gtest.h>

#include <thread>

#include "base/clock.h"
#include "net/connection.h"
#include "net/heartbeat.h"
#include "net/login_inf.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/listener.h"
#include "tables/load_steps.h"
#include "tests/content.h"

namespace {

/// A client and servers that talk over real sockets.
class Sockets : public testing::Test {
protected:
    void SetUp() override {
        renew_session();
        use_game_content();
        load_all_tables();  // the servers fill an account from them
        add_all_messages(get_packet_mgr().catalogue);
        get_qvlogin_inf().user_id = 1001;
    }
    void TearDown() override { renew_session(); }

    void connect(const std::string& host, SocketTrust trust) {
        jex_net().set_dialer(socket_dialer(std::move(trust)));
        const auto connection = jex_net().create(NET_LOGIN);
        connection->SetTryArgs(0.1, 2);
        connection->SetHandler([this](const std::string&, int event, int, const std::string& text) {
            last = event;
            why = text;
            if (event == NEVN_FIND_WRITE) JexSendMsgToS(JxMsgLoginCS{.mTokenStr = "t", .mUid = 1001}, NET_LOGIN);
        });
        connection->ConnectTo(host, listener->port());
    }

    bool wait_until(const std::function<bool()>& done) {
        for (int i = 0; i < 60'000 && !done(); ++i) {
            game_clock().step(0.001);
            if (listener) listener->poll();
            jex_net().poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }

    LogCapture log;
    StandIn servers;
    std::optional<Listener> listener;
    int last = 0;
    std::string why;
};

}  // namespace

TEST_F(Sockets, PlainLineCarriesLongMessagesAndTellsOfItsEnd) {
    listener.emplace(servers);
    connect("127.0.0.1", {});
    std::string token;
    const auto reply = wait_for_message([&](const JxMsgLoginSC& login) { token = login.mTokenStr; });
    ASSERT_TRUE(wait_until([&] { return !token.empty(); }));
    token.clear();
    JexSendMsgToS(JxMsgLoginCS{.mTokenStr = std::string(300'000, 'x')}, NET_LOGIN);
    ASSERT_TRUE(wait_until([&] { return token.size() > 300'000; }));

    listener.reset();
    EXPECT_TRUE(wait_until([&] { return last == NEVN_RECV_ERROR; }));
    EXPECT_FALSE(JexSendMsgToS(JxMsgHistorySvrCS{}, NET_LOGIN));
}

TEST_F(Sockets, OnlyTheRightCertificateIsBelieved) {
    listener.emplace(servers, 0, Listener::Lines::Encrypted);
    connect("localhost", {.extra_certificates = listener->certificate(), .plain_to_loopback = false});
    EXPECT_TRUE(wait_until([&] { return servers.count_asked(LGNSVR_CS_LOGIN) == 1; })) << why;

    connect("localhost", {.plain_to_loopback = false});  // nobody vouches for it
    EXPECT_TRUE(wait_until([&] { return last == NEVN_TRY_END; }));
    connect("127.0.0.1", {.extra_certificates = listener->certificate(), .plain_to_loopback = false});  // another name
    last = 0;
    EXPECT_TRUE(wait_until([&] { return last == NEVN_TRY_END; }));
    EXPECT_EQ(servers.count_asked(LGNSVR_CS_LOGIN), 1);

    const auto believed = std::filesystem::path(testing::TempDir()) / "believed.pem";
    write_file(believed, listener->certificate());
    setenv("SSL_CERT_FILE", believed.c_str(), 1);  // the system's own
    connect("localhost", {.plain_to_loopback = false});
    EXPECT_TRUE(wait_until([&] { return servers.count_asked(LGNSVR_CS_LOGIN) == 2; })) << why;
    unsetenv("SSL_CERT_FILE");
}

TEST_F(Sockets, KilledServerIsFoundAgain) {
    listener.emplace(servers);
    const int port = listener->port();
    get_qvlogin_inf().role_id = servers.account.role_id;
    get_packet_mgr().msg_head_use_role();
    jex_net().set_dialer(socket_dialer());
    const auto game = jex_net().create(NET_GAME);
    game->SetTryArgs(0.1, 50);
    game->SetHandler([&](const std::string&, int event, int, const std::string&) {
        last = event;
        if (event == NEVN_FIND_WRITE) JexSendMsgToS(JxMsgLgnBlockCS{});
    });
    HeartBeat heart;
    QvMsgNode node;
    node.on([&](const JxMsgLgnBlockSC&) {
        heart.set_connected();
        get_packet_mgr().resend_failed();
    });
    game->ConnectTo("127.0.0.1", port);
    ASSERT_TRUE(wait_until([&] { return servers.count_asked(BLOCK_CS_LOGIN) == 1; }));

    listener.reset();
    ASSERT_TRUE(wait_until([&] { return last == NEVN_RECV_ERROR; }));
    EXPECT_FALSE(JexSendMsgToS(JxMsgNoticeCS{}));
    EXPECT_TRUE(heart.reconnecting());
    listener.emplace(servers, port);
    EXPECT_TRUE(wait_until([&] { return servers.count_asked(MSG_DEF_C2S_211) == 1; }));
    EXPECT_FALSE(heart.reconnecting());
}
