#include "app/client.h"

#include <gtest/gtest.h>

#include "app/base_config.h"
#include "app/debug.h"
#include "app/events.h"
#include "app/restart.h"
#include "app/root_node.h"
#include "app/timers.h"
#include "base/game_text.h"
#include "base/log.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/platform.h"
#include "device/settings.h"
#include "device/web_service.h"
#include "tests/app/shown_popups.h"
#include "tests/device/device_test.h"

namespace {

/// The client with a base configuration of the test's own, on a fresh device.
struct ClientTest : testing::Test {
    TestStorage storage;
    std::filesystem::path files = storage.folder / "files";

    ClientTest() {
        resource_files().add_folder(files, true);
        configure("CurResVer,100\nBaseUrl,\nReportUrl,\nNoticeUrl,\nVerInfUrl,\n");
    }
    ~ClientTest() override { resource_files().remove_folder(files); }

    void configure(const std::string& values, const std::string& build = "") {
        write_file(files / "dororu.csv", "qvkey,value\n" + values);
        write_file(files / "tables/acfgqv.csv", "qvkey,value\n" + build);
        restart();
    }
    static void restart() {
        renew_session();
        apply_base_config();
    }
};

}  // namespace

TEST_F(ClientTest, ConfigurationOfWhoeverRunsItWinsOverTheBuilds) {
    configure("CurResVer,100\nBaseUrl,http://a/\nPackUrl,ab\nLoginBKG,abc\nZunShiG,\n",
              "BaseUrl,http://b/\nZunShiG,1\n,x\n");
    EXPECT_EQ(get_base_cfg_value("BaseUrl"), "http://a/");
    EXPECT_EQ(get_pack_url() + get_login_img(), "");
    EXPECT_TRUE(is_base_cfg_on("ZunShiG", true));  // empty: as if it weren't there
    EXPECT_FALSE(is_base_cfg_on("ZunShiG"));

    configure("CurResVer,7\nBaseUrl,http://a/\n", "Channel,mine\nBaseUrl,http://b/\n");  // too short to be true
    EXPECT_EQ(get_cur_res_ver(), 100);
    EXPECT_EQ(get_base_cfg_value("BaseUrl"), "http://127.0.0.1:8080/");
    EXPECT_EQ(get_channel_type(), "mine");
}

TEST_F(ClientTest, DevelopersWordBringsTheirButtonsAndHidesThem) {
    configure("CurResVer,100\nBaseUrl,\nReportUrl,\nNoticeUrl,\nChatCmd,\\sesame\n");
    const bool shown = debug_on();
    EXPECT_FALSE(run_chat_command("sesame"));
    EXPECT_FALSE(run_chat_command("\\sesames"));
    EXPECT_EQ(debug_on(), shown);
    EXPECT_TRUE(run_chat_command("\\sesame now"));
    EXPECT_NE(debug_on(), shown);
}

TEST_F(ClientTest, PlayersBuildKnowsNothingOfDevelopers) {
    this_build().for_players = true;
    configure("CurResVer,100\nBaseUrl,\nReportUrl,\nChannel,mine\nChatCmd,\\sesame\n");
    EXPECT_FALSE(run_chat_command("\\sesame"));
    begin_with_debug(true);
    prepare_debug_switch();
    EXPECT_FALSE(debug_on() || is_debug() || rand_acc_on());
    EXPECT_EQ(get_channel_type(), channel_sdk().get_channel_id());
}

TEST_F(ClientTest, SecretsStayOutOfTheLog) {
    const LogCapture log;
    configure("SignKey,5ec2e7\nChatCmd,\\sesame\n");
    EXPECT_TRUE(log.has("[lostBaseCfg]") && log.has("CurResVer = 100"));
    EXPECT_FALSE(log.has("5ec2e7") || log.has("sesame"));
    EXPECT_EQ(web_identity().sign_key, "5ec2e7");
}

TEST_F(ClientTest, FirstWordsComeInThePlayersLanguageAndLeaveNumbersToTheTables) {
    write_file(files / "Z21Text/txt1000.csv", "txtID,mytxt\nOth1,old\nOth1,%d left\nOth2,\n1049,early\n");
    LCSetUserCfgStr("CurLngSet", "Z21Text", "");
    restart();
    EXPECT_EQ(format_game_text("Oth1", "剩余%d", {3}), "3 left");
    EXPECT_EQ(get_game_text("Oth2", "default"), "");
    EXPECT_EQ(get_game_text(1049, "default"), "default");
}

TEST_F(ClientTest, InstalledResourcesCountUntilANewBuildComes) {
    EXPECT_EQ(get_pre_ver(), "");
    EXPECT_EQ(get_cur_res_ver(), 100);
    write_res_ver(130);
    restart();
    EXPECT_EQ(get_cur_res_ver(), 130);
    write_res_ver(90);
    EXPECT_EQ(get_cur_res_ver(), 100);

    write_res_ver(130);
    LCSetUserCfgStr("AppVer", "0.9", "");
    restart();
    EXPECT_EQ(get_pre_ver(), "0.9");
    EXPECT_EQ(get_cur_res_ver(), 100);
}

TEST_F(ClientTest, RestartEndsEverythingBetweenTwoFrames) {
    int sessions = 0, heard = 0, late = 0;
    Client client({.width = 54, .height = 96}, [&] {
        ++sessions;
        auto view = make_node<Node>();
        view->listen(GUID_REFRESH, [&] { ++heard; });
        view->after(0.05, [&] {
            if (sessions > 2) return;
            OnClickResartGame("Relogin");
            OnClickResartGame("Relogin");  // whoever else has noticed
            events().raise(GUID_REFRESH);  // and the callback goes on unharmed
        });
        show_view(Layer::Main, std::move(view), {Place::Own});
        add_common_timer(0.2, [&] { ++late; });
    });
    SetGSwitchOn(true);
    LCSetCurCfgGroup("Role7");
    client.stage().step(1);
    EXPECT_EQ(sessions, 3);
    EXPECT_EQ(heard, 2);
    EXPECT_EQ(late, 1);  // only the last session's timer
    EXPECT_EQ(get_dororu_scene()->layer(Layer::Main).children().size(), 1u);
    EXPECT_TRUE(GetGSwitchOn());
    LCSetUserCfgInt("Mine", 5);
    EXPECT_EQ(LCGetUserCfgInt("Mine", 0, ""), 5);  // the device's group again

    LCExitGameApp();
    EXPECT_EQ(client.run(), 0);
}

TEST_F(ClientTest, OldSessionGetsNoTickAfterAReplyHasEndedIt) {
    int sessions = 0, ticks = 0;
    Client client({.width = 54, .height = 96}, [&] {
        if (++sessions == 1) get_dororu_scene()->every(0, [&](double) { ++ticks; });
    });
    mailbox().post(LCRestartClient);
    client.stage().step(0.1);
    EXPECT_EQ(sessions, 2);
    EXPECT_EQ(ticks, 0);

    LCExitGameApp();
    LCRestartClient();  // the line breaks while the player leaves
    EXPECT_EQ(take_app_request(), AppRequest::Exit);
}

TEST_F(ClientTest, NewsOfTheShopsSdk) {
    const Client client({.width = 54, .height = 96}, [] {});
    const auto sdk = std::make_shared<ScriptedSdk>();
    set_channel_sdk(sdk);
    ShownPopups& shown = ShownPopups::plug_in();
    const auto restarts = [](const char* event, const char* text) {
        NtfApplySdkEvn(event, text);
        return take_app_request() == AppRequest::Restart;
    };

    sdk->script = [](std::string_view method, const std::string&) { return method == "start_sdk_login"; };
    EXPECT_FALSE(restarts("sdkInit", R"({"result": "ok"})"));
    EXPECT_EQ(sdk->last_method, "start_sdk_login");
    EXPECT_FALSE(restarts("sdkInit", "broken"));
    ASSERT_EQ(shown.boxes.size(), 1u);
    EXPECT_TRUE(shown.boxes[0].locked);
    shown.boxes[0].buttons.at(0).on_click();
    EXPECT_EQ(take_app_request(), AppRequest::Restart);

    EXPECT_TRUE(restarts("sdkSwitch", R"({"result": "ok"})"));
    EXPECT_FALSE(restarts("sdkSwitch", R"({"result": "no"})"));
    EXPECT_TRUE(restarts("sdkLogout", ""));
    EXPECT_TRUE(restarts("SwitchServer", ""));  // the SDK can't be reached
    sdk->script = [](std::string_view, const std::string&) { return true; };
    EXPECT_FALSE(restarts("SwitchServer", ""));

    NtfApplySdkEvn("sdkPayEnd", R"({"result": "ok"})");
    NtfApplySdkEvn("sdkPayEnd", R"({"result": "cancel"})");
    EXPECT_EQ(shown.toasts, std::vector<std::string>{"购买失败(cancel)"});
}
