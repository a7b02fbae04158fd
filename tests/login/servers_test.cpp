#include "app/base_config.h"
#include "app/my_servers.h"
#include "base/server_name.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "login/habits.h"
#include "login/notice.h"
#include "login/server_groups.h"
#include "net/login_inf.h"
#include "tests/login/login_test.h"

TEST(ServerGroups, TensFromTheNewestDownBelowOnesOwnAndTheRecommended) {
    ServerGroups groups;
    EXPECT_EQ(groups.first_with_servers(), nullptr);
    groups.dispatch_to_group({{.wholeid = 25}, {.wholeid = 10}, {.wholeid = 26, .wholestat = SERVER_HIDDEN}});
    groups.dispatch_to_group({{.wholeid = 11, .mSvrHot = 1}, {.wholeid = 25}});
    std::string shown;
    for (const ServerGroup* group : groups.all()) {
        shown += group->mTitle + ":";
        for (const int32_t id : group->servers) shown += " " + std::to_string(id);
        shown += "; ";
    }
    EXPECT_EQ(shown, "我的服务器:; 推荐服务器: 11; 11-20区: 25; 1-10区: 11; -9-0区: 10; ");
    EXPECT_EQ(groups.first_with_servers()->kind, ServerGroup::Recommended);
}

TEST(ServerState, WhoMayEnter) {
    renew_session();
    QvLoginInf& login = get_qvlogin_inf();
    const auto may = [&](int32_t state) {
        login.mLastSvrSt = state;
        return std::to_string(is_sta_open()) + std::to_string(!is_login_locked(state));
    };
    EXPECT_EQ(may(SERVER_HOT) + may(SERVER_NEW) + may(0) + may(4) + may(SERVER_REHEARSAL), "1111000000");
    login.mAccWhite = 1;
    EXPECT_EQ(may(0) + may(SERVER_REHEARSAL), "1011");  // by hand whatever the state, by itself only a rehearsal
    EXPECT_EQ(safe_server_item(*Json::parse(R"({"wholeid": "12", "wholestat": 2})")).wholeid, 12);
}

namespace {

struct ServersTest : LoginTest {
    ServersTest() {
        LCSetUserCfgBool("AgreeQv", true, "");
        servers.on([this](const JxMsgSelectServiceCS& choice) {
            entered = choice.mWholdId;
            return JxMsgSelectServiceSC{.mRet = 1,
                                        .mUid = choice.mUid,
                                        .mRoleId = servers.account.role_id,
                                        .mWholdId = choice.mWholdId,
                                        .mIpStr = "127.0.0.1",
                                        .mPort = servers.game_port};
        });
    }
    int32_t entered = 0;
};

}  // namespace

TEST_F(ServersTest, PlayerChoosesAndEntersThat) {
    servers.account.server_id = 70;  // where the role is: the second page tells its name
    start();
    ASSERT_TRUE(tap("curServer"));
    ASSERT_TRUE(wait_for([&] { return text("NmSvr") == "60区 果仁林"; }));
    EXPECT_EQ(text("MyNick"), servers.account.nick);
    ASSERT_TRUE(tap("NmSvr"));
    EXPECT_EQ(text("nameSvr"), "60区 果仁林");
    EXPECT_EQ(find("svrList"), nullptr);
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(in_game());
    EXPECT_EQ(entered, 70);
}

TEST_F(ServersTest, WhoSwitchesInTheGameLandsThereUnlessItRefusesHim) {
    servers.account.server_id = 12;
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(in_game());
    EXPECT_EQ(get_cur_svrid(), 11);

    GetMyGMSvr().change_server();
    ASSERT_TRUE(wait_for([&] { return text("NmSvr") == "2区 灯笼巷"; }));
    EXPECT_FALSE(GetGSwitchOn());  // only looking
    ASSERT_TRUE(tap("NmSvr"));
    ASSERT_EQ(shown->boxes.back().text, "是否切换服务器");
    press();
    ASSERT_TRUE(wait_for([&] { return sessions == 2 && get_battle_world(); }));
    EXPECT_EQ(get_cur_svrid(), 12);
    EXPECT_FALSE(GetGSwitchOn());

    // A switch that was begun and can't be ended lets the player choose anew.
    SetGSwitchOn(true);
    servers.game_port = 0;
    client.reset();
    start();
    ASSERT_TRUE(wait_for_box("服务器暂未开放"));
    press();
    EXPECT_TRUE(wait_for([&] { return find("Adventure"); }));
    EXPECT_FALSE(GetGSwitchOn());
}

TEST_F(LoginTest, MessageOfTheServiceStaysUntilItIsRead) {
    web.set_reply("getGameUid", R"({"retCode": 1, "limitMsg": "现在是休息时间", "data": {"data": {"UserId": 7,
        "AuthToken": "t", "LastServerId": 11, "LastServerStatus": 1, "LoginIp": "127.0.0.1", "LoginPort": 1}}})");
    servers.trouble.silent = true;
    start();
    ASSERT_TRUE(wait_for([&] { return find("btnClose"); }));
    EXPECT_FALSE(find("JexWaitLock"));  // he can close it at once
    client->stage().step(20);
    EXPECT_TRUE(find("btnClose"));  // though the login server is overdue by now
    EXPECT_TRUE(shown->boxes.empty());
    ASSERT_TRUE(tap("btnClose"));
    EXPECT_TRUE(wait_for_box("(0x002)"));
}

TEST_F(LoginTest, OnPhonesAgreementNewsAndTheShopsOwnLoginComeFirst) {
    configure("NoteAgree,1\n");
    login_habits() = {.shows_news = true, .asks_for_agreement = true};
    const auto sdk = std::make_shared<ScriptedSdk>();
    set_channel_sdk(sdk);
    start();
    ASSERT_TRUE(wait_for([&] { return find("agree"); }));
    EXPECT_FALSE(wait_for([&] { return find("prog"); }, 2));
    ASSERT_TRUE(tap("agree"));
    ASSERT_TRUE(wait_for([&] { return find("btnClose"); }));
    EXPECT_NE(sdk->last_method, "start_sdk_init");

    sdk->script = [](std::string_view method, const std::string&) { return method == "start_sdk_init"; };
    ASSERT_TRUE(tap("btnClose"));
    EXPECT_EQ(sdk->last_method, "start_sdk_init");
    NtfApplySdkEvn("sdkLogin",
                   R"({"result": "success", "Type": "PZ", "PzChanel": "0", "uid": "u1", "gametoken": "t"})");
    EXPECT_TRUE(wait_for([&] { return find("Adventure"); }));
    EXPECT_EQ(get_qvlogin_inf().mPartyID, "u1");

    NtfApplySdkEvn("sdkLogin", R"({"result": "cancel"})");
    EXPECT_TRUE(wait_for_box("(0x003)"));
    set_channel_sdk(std::make_shared<ChannelSdk>());
}

TEST(WebPage, IsReadAsWords) {
    EXPECT_EQ(
        read_web_page(
            "<title>x</title><style>p {}</style><H1 class=a>开门</H1>\n<p>一 &amp;\n  二<br/>三</p><ul><li>四</li>"),
        "{0xFFE9A8开门}\n一 & 二\n三\n\n· 四");
    EXPECT_EQ(read_web_page("<p <<<>&lt;<script>never"), "<");
}
