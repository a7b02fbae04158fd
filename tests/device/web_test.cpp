#include <gtest/gtest.h>

#include "base/files.h"
#include "base/log.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/channel_sdk.h"
#include "device/http.h"
#include "device/web_service.h"
#include "device_test.h"
#include "standin/web.h"

namespace {

class Web : public testing::Test {
protected:
    void SetUp() override {
        web_identity().base_url = web_identity().report_url = web.address();
        web_identity().sign_key = WebService::sign_key();
    }
    WebReply ask(bool post, const std::string& api, const std::string& params) {
        std::optional<WebReply> reply;
        const auto waiting =
            JexHttpGetOrderID(post, get_url_of(api), params, [&](const WebReply& got) { reply = got; });
        let_work_until([&] { return reply.has_value(); });
        return reply.value_or(WebReply{});
    }

    const TestStorage storage;
    WebService web;
    LogCapture log;
};

}  // namespace

TEST_F(Web, SignedFormsAreAnswered) {
    EXPECT_EQ(ask(true, "getGameUid", "channel=a&party_id=b=c&sign_str=d").table["data"]["data"]["UserId"].integer(),
              1001);
    EXPECT_EQ(ask(false, "getAreas", "channel=a&page=1").table["data"]["data"].list().size(), 50u);
    web_identity().sign_key = "somebody else's";
    EXPECT_FALSE(ask(true, "getGameUid", "channel=a").arrived);
    web.set_trouble(207);
    EXPECT_FALSE(ask(false, "getAreas", "").arrived);
}

TEST_F(Web, AnswersMayBeCodedTwice) {
    web.set_reply("getGameUid", R"({"data": "%2541"})");
    std::string heard;
    const auto hear = [&](const WebReply& reply) { heard += reply.table["data"].text(); };
    const auto twice = JexHttpGetUrlEncodeData(true, get_url_of("getGameUid"), "", hear, UrlCoded::Yes);
    let_work_until([&] { return !twice; });
    const auto once = JexHttpGetUrlEncodeData(true, get_url_of("getGameUid"), "", hear);
    let_work_until([&] { return !once; });
    EXPECT_EQ(heard, "A%41");
}

TEST_F(Web, NoProxyHearsWhatIsSaidOnOnesOwnMachine) {
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    EXPECT_TRUE(ask(false, "getAreas", "").arrived);
    unsetenv("http_proxy");
}

TEST_F(Web, LogNeverNamesTheDevice) {
    web_identity().traces = [] { return true; };
    web_identity().base_url = "http://192.0.2.1/";
    ask(false, "getAreas", "sign_str=" + LCGetDeviceID());
    EXPECT_TRUE(log.has("HttpGet: url = http://192.0.2.1/getAreas\n"));
    EXPECT_FALSE(log.has(LCGetDeviceID()));
}

TEST_F(Web, RepliesReachOnlyThoseWhoStillWait) {
    int calls = 0;
    auto gone = send_http({.url = web.address() + "notice"}, [&](const HttpReply&) { calls += 100; });
    gone.end();
    const auto unsafe =
        send_http({.url = "http://192.0.2.1/"}, [&](const HttpReply& reply) { calls += reply.ok() ? 100 : 1; });
    const auto kept =
        send_http({.url = web.address() + "notice"}, [&](const HttpReply& reply) { calls += reply.ok(); });
    post_report_data("StartApplication", "1.0.0");
    EXPECT_TRUE(let_work_until(
        [&] { return calls == 2 && web.last_report().find("MyKey=StartApplication") != std::string::npos; }));
    EXPECT_EQ(calls, 2);
}

TEST(Device, OpensWebPagesAndNothingElse) {
    std::string opened;
    const LogCapture log;
    set_browser([&](const std::string& url) { opened += url + " "; });
    EXPECT_TRUE(browser_open_url("https://example.org/a?b=c;d"));
    for (const char* url : {"file:///etc/passwd", "--help", "", "http://a b", "javascript:alert(1)"}) {
        EXPECT_FALSE(browser_open_url(url)) << url;
    }
    EXPECT_EQ(opened, "https://example.org/a?b=c;d ");
    set_browser(nullptr);
}

TEST(Device, WhoHasNoBrowserHearsWhichPageDidntOpen) {
    const TestStorage storage;
    const std::string path = std::getenv("PATH");
    std::string unopened;
    const auto heard = events().on(EVN_NO_BROWSER, [&](const std::string& url) { unopened += url + " "; });
    setenv("PATH", storage.folder.c_str(), 1);
    browser_open_url("https://none/");
    EXPECT_TRUE(let_work_until([&] { return unopened == "https://none/ "; }));
    const auto open_with = [&](const std::string& script) {
        write_file(storage.folder / "xdg-open", "#!/bin/sh\n: > '" + storage.folder.string() + "/opened'\n" + script);
        std::filesystem::permissions(storage.folder / "xdg-open", std::filesystem::perms::owner_all);
        browser_open_url("https://some/");
        EXPECT_TRUE(let_work_until([&] { return std::filesystem::exists(storage.folder / "opened"); }));
        std::filesystem::remove(storage.folder / "opened");
    };
    open_with("exit 0");
    open_with("exit 3");
    EXPECT_TRUE(let_work_until([&] { return unopened == "https://none/ https://some/ "; }));
    setenv("PATH", path.c_str(), 1);
}

TEST(Sdk, PaymentsNeedABillAndEndWithTheirEvent) {
    renew_session();
    const auto sdk = std::make_shared<ScriptedSdk>();
    set_channel_sdk(sdk);
    std::string heard;
    const auto paying = events().on(EVN_PAYING, [&](bool on) { heard += on ? "[" : "]"; });
    const auto news = events().on(EVN_SDK, [&](const SdkEvent& event) { heard += event.result(); });
    const Json payment = Json::Fields{{"Amount", 6}, {"MyBill", "b1"}, {"IsTest", 0}};

    EXPECT_FALSE(start_qv_pay(Json::Fields{{"Amount", 0.5}, {"MyBill", "b1"}}));
    EXPECT_FALSE(start_qv_pay(Json::Fields{{"Amount", 6}, {"MyBill", ""}}));
    EXPECT_EQ(sdk->last_method, "");
    EXPECT_FALSE(start_qv_pay(payment));  // out of reach
    sdk->script = [](std::string_view, const std::string&) { return true; };
    EXPECT_TRUE(start_qv_pay(payment));
    EXPECT_EQ((*Json::parse(sdk->last_argument))["IsTest"].integer(), 1);
    NtfApplySdkEvn("sdkPayEnd", "oops");
    EXPECT_EQ(heard, "]][][]nil");

    const LogCapture log;
    NtfApplySdkEvn("HERO_UPDATE", "{}");  // not the SDK's business
    EXPECT_TRUE(log.has("unknown"));
    set_channel_sdk(std::make_shared<ChannelSdk>());
}
