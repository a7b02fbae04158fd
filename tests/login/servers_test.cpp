#include "app/base_config.h"
#include "app/my_servers.h"
#include "base/server_name.h"
#include "common/kit/locks.h"
#include "device/settings.h"
#include "engine/list.h"
#include "login/server_groups.h"
#include "net/login_inf.h"
#include "player/change_bag.h"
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
    EXPECT_EQ(shown, "我的服务器:; 推荐服务器: 11; 11-20区: 25; 1-10区: 11; 其他服务器: 10; ");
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
    ASSERT_TRUE(wait_for([] { return !GetMyGMSvr().getMySvrDT().empty(); }));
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

    change_battle_bag().mPlyLvl = 61;
    GetMyGMSvr().change_server();
    ASSERT_TRUE(wait_for([&] { return find("NmSvr"); }));
    EXPECT_EQ(text("MyLvl"), "61级");
    ASSERT_TRUE(tap("NmSvr"));
    EXPECT_EQ(shown->boxes.back().text, "服务器相同");
    static_cast<List*>(find("svrList"))->remove_row(0);  // the next row is the other role's
    EXPECT_EQ(text("NmSvr"), "2区 灯笼巷");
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
    start();
    ASSERT_TRUE(wait_for_box("服务器暂未开放"));
    press();
    EXPECT_TRUE(wait_for([&] { return find("Adventure"); }));
    EXPECT_FALSE(GetGSwitchOn());
}

TEST_F(ServersTest, ListThatDoesntComeThrowsNobodyOutOfTheGame) {
    start();
    ASSERT_TRUE(tap("Adventure"));
    ASSERT_TRUE(in_game());
    web.set_reply("getAreas", R"({"retCode": 1, "data": {}})");
    GetMyGMSvr().change_server();
    ASSERT_TRUE(wait_for([&] { return find("svrList"); }));
    EXPECT_TRUE(wait_for([&] { return !find("svrList"); }));
    EXPECT_TRUE(shown->boxes.empty());
    EXPECT_EQ(shown->toasts.size(), 1u);
}

TEST_F(ServersTest, SwitchToASilentServerIsTriedOnce) {
    servers.on([](const JxMsgLgnBlockCS&) {});
    SetGSwitchOn(true);
    LCSetUserCfgInt("SwitchSvrId", 12, "");
    LCSetUserCfgInt("SwitchSvrStat", SERVER_HOT, "");
    start();
    ASSERT_TRUE(wait_for_box("登陆超时"));
    press();
    EXPECT_TRUE(wait_for([&] { return sessions == 2 && find("Adventure"); }));
}

TEST_F(ServersTest, EnterCountsOnceAlsoWhenABoxHasEndedTheLock) {
    servers.on([](const JxMsgSelectServiceCS&) {});
    start();
    ASSERT_TRUE(tap("Adventure"));
    EndWaitLock();
    ASSERT_TRUE(tap("Adventure"));
    pass(1);
    EXPECT_EQ(servers.count_asked(JxMsgSelectServiceCS::kId), 1);
}

TEST_F(ServersTest, ListStaysAsItIsWhileLaterPagesComeAndEndsAtAnEmptyOne) {
    servers.on([](const JxMsgHistorySvrCS&) { return JxMsgHistorySvrSC{}; });  // no role anywhere
    start();
    ASSERT_TRUE(tap("curServer"));
    ASSERT_TRUE(wait_for([&] { return web.asked("getAreas").size() == 2; }));
    pass(1);
    EXPECT_EQ(text("NmSvr"), "41区 晨光城");  // the first page's newest zone, though the second has recommended ones
    EXPECT_EQ(web.asked("getAreas").size(), 2u);
    ASSERT_TRUE(tap("btn_close"));

    web.set_reply("getAreas", R"({"retCode": 1, "data": {"count": 5000, "data": []}})");
    ASSERT_TRUE(tap("curServer"));
    pass(1);
    EXPECT_EQ(web.asked("getAreas").size(), 3u);
    ASSERT_TRUE(tap("btn_close"));

    web.set_reply("getAreas", R"({"retCode": 1, "data": {}})");
    ASSERT_TRUE(tap("curServer"));
    EXPECT_TRUE(wait_for_box("(0x004)"));
}

TEST_F(ServersTest, ClosedServerIsAskedAboutNowAndThenUntilItOpens) {
    web.set_reply("getGameUid", account_reply(R"("LastServerId": 11, "LastServerStatus": 4)"));
    start();
    for (const size_t requests : {0, 1}) {  // not within five seconds
        ASSERT_TRUE(tap("Adventure"));
        ASSERT_TRUE(wait_for_box("服务器维护中"));
        press();
        pass(5);
        EXPECT_EQ(web.asked("getAreas").size(), requests);
    }
    EXPECT_EQ(text("staName"), "火爆");
    ASSERT_TRUE(tap("Adventure"));
    EXPECT_TRUE(in_game());
}

TEST_F(ServersTest, WhoHasNoServerYetChoosesOne) {
    for (const char* may_enter_any : {"0", "1"}) {
        web.set_reply("getGameUid", account_reply(R"("White": )" + std::string(may_enter_any)));
        start();
        ASSERT_TRUE(tap("Adventure"));
        EXPECT_TRUE(find("svrList")) << may_enter_any;
        EXPECT_FALSE(find("staName")) << "no server, no state";
    }
    EXPECT_EQ(servers.count_asked(JxMsgSelectServiceCS::kId), 0);
}

TEST_F(ServersTest, SwitchWithoutAnOpenTargetShowsThePanel) {
    const std::pair<int, int> kTargets[] = {{0, SERVER_HOT}, {12, 4}};
    for (const auto& [server, state] : kTargets) {
        SetGSwitchOn(true);
        LCSetUserCfgInt("SwitchSvrId", server, "");
        LCSetUserCfgInt("SwitchSvrStat", state, "");
        start();
        EXPECT_TRUE(wait_for([&] { return find("Adventure"); }));
        EXPECT_FALSE(GetGSwitchOn());
    }
    EXPECT_EQ(entered, 0);
}
