// The way in with everything that a player has: the real boxes, and the real hall at its end.

#include "app/restart.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "game.h"
#include "net/line_events.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/login.h"
#include "tests/login/login_test.h"

namespace {

struct WholeGameTest : LoginTest {
    void begin_session() override { begin_game(); }

    /// Every node there is, from this one down.
    static void collect(Node& node, std::vector<Weak<Node>>& all) {
        for (const auto& child : node.children()) collect(*all.emplace_back(child.get()).get(), all);
    }
    std::vector<Weak<Node>> nodes() const {
        std::vector<Weak<Node>> all;
        collect(client->stage().root(), all);
        return all;
    }
};

}  // namespace

TEST_F(WholeGameTest, FromTheFirstStartIntoTheHallAndBackAgainAnyNumberOfTimes) {
    start();
    ASSERT_TRUE(wait_for([&] { return find("prog"); }));
    EXPECT_FALSE(dynamic_cast<Widget*>(find("btnAge"))->touch_enabled());
    ASSERT_TRUE(tap("Adventure"));
    EXPECT_EQ(servers.count_asked(JxMsgSelectServiceCS::kId), 0);  // not without the tick
    ASSERT_TRUE(tap("words"));                                     // beside it

    std::vector<size_t> nodes_at_login;
    for (int round = 1; round <= 4; ++round) {
        ASSERT_TRUE(tap("Adventure"));  // the tick is remembered
        ASSERT_TRUE(in_game());
        EXPECT_EQ(sessions, round);
        EXPECT_EQ(get_battle_bag().mNick, servers.account.nick);
        EXPECT_EQ(get_role_id(), servers.account.role_id);
        EXPECT_EQ(jex_net().GetNet(NET_LOGIN), nullptr);
        EXPECT_EQ(servers.count_asked(JxMsgLgnBlockCS::kId), 1);
        EXPECT_GT(LCGetUserCfgInt("CreateTM"), 0);

        if (round % 2 == 0) {
            servers.push(MsgRepeatAcSC{});  // somebody else has logged in
        } else {
            show_restart_box("", "Relogin");
        }
        ASSERT_TRUE(wait_for([&] { return find("btn_ok"); }));
        pass(0.6);  // the hall's own lock
        const auto old_nodes = nodes();
        const std::weak_ptr<NetConnection> old_line = jex_net().GetNet(NET_GAME);
        ASSERT_TRUE(tap("btn_ok"));
        ASSERT_TRUE(wait_for([&] { return sessions > round; }));
        EXPECT_TRUE(std::ranges::none_of(old_nodes, &Weak<Node>::get));
        EXPECT_TRUE(old_line.expired());
        EXPECT_EQ(get_role_id() + get_user_id(), 0);
        EXPECT_EQ(get_battle_bag().mNick, "");
        EXPECT_EQ(LCGetUserCfgInt("CreateTM"), 0);  // the role's settings are closed

        // No timer and no heartbeat of the last session speaks any more.
        servers.asked.clear();
        ASSERT_TRUE(wait_for([&] { return find("Adventure"); }));
        pass(7);
        EXPECT_EQ(servers.asked, (std::vector{JxMsgLoginCS::kId, JxMsgHistorySvrCS::kId}));
        nodes_at_login.push_back(nodes().size());
    }
    EXPECT_EQ(nodes_at_login, std::vector<size_t>(4, nodes_at_login[0]));
}

TEST_F(WholeGameTest, ShopHearsOfANewRoleAndOfItsEntering) {
    struct Listener : ChannelSdk {
        std::string heard;
        bool call(std::string_view, const std::string& role) override {
            heard += (*Json::parse(role))["UpdateType"].text() + " ";
            return true;
        }
    };
    const auto sdk = std::make_shared<Listener>();
    set_channel_sdk(sdk);
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.account.nick = "";
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(in_game());
    EXPECT_EQ(sdk->heard, "createRole enterServer ");
}

/// The line breaks with the server's welcome, and never takes the name that the client has just drawn.
TEST_F(WholeGameTest, ANameThatNeverLeftHoldsNothingUp) {
    LCSetUserCfgBool("AgreeQv", true, "");
    servers.account.nick = "";
    start();
    ASSERT_TRUE(wait_for([&] { return find("Adventure"); }));
    Subscription welcome = events().on(EVN_ANSWERED, [&](const int& asked) {
        if (asked == JxMsgLgnBlockCS::kId) servers.trouble.gone = true;
    });
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(wait_for([&] { return servers.trouble.gone; }));
    welcome.end();
    pass(0.5);
    servers.trouble.gone = false;
    EXPECT_TRUE(in_game());
}
