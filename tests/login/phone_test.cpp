// What lies on the way where players play: agreement, news, and the shop's own login.

#include "app/events.h"
#include "common/popups/notice_view.h"
#include "common/popups/web_page.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "login/habits.h"
#include "login/sdk_account.h"
#include "net/login_inf.h"
#include "tests/login/login_test.h"

namespace {

struct PhoneTest : LoginTest {
    PhoneTest() { login_habits() = {.shows_news = true, .asks_for_agreement = true}; }

    /// One that can be reached for these methods.
    static std::shared_ptr<ScriptedSdk> plug_in_sdk(std::string methods) {
        auto sdk = std::make_shared<ScriptedSdk>();
        sdk->script = [methods](std::string_view method, const std::string&) {
            return methods.find(method) != methods.npos;
        };
        set_channel_sdk(sdk);
        return sdk;
    }
};

}  // namespace

TEST_F(PhoneTest, AgreementNewsAndTheShopsOwnLoginComeFirst) {
    configure("NoteAgree,1\n");
    const auto sdk = plug_in_sdk("start_sdk_init start_sdk_login");
    start();
    pass(3);
    events().raise(EVN_IN_BACKGROUND, true);
    EXPECT_TRUE(web.asked("VerInf.csv").empty());
    EXPECT_TRUE(web.asked("reportData").empty()) << "they name the device";
    ASSERT_TRUE(tap("agree"));
    EXPECT_GE(web.asked("reportData").size(), 2u) << "the service counts the starts";
    ASSERT_TRUE(wait_for([&] { return text("txt_words") == "晨光城开门了"; }));
    EXPECT_EQ(sdk->last_method, "only_sdk_init");

    ASSERT_TRUE(tap("btnClose"));
    NtfApplySdkEvn("sdkInit", R"({"result": "ok"})");
    pass(70);  // he looks for his password
    EXPECT_TRUE(is_sdk_show() && shown->boxes.empty());
    NtfApplySdkEvn("sdkLogin", R"({"result": "success", "uid": "u1"})");
    EXPECT_TRUE(wait_for([&] { return find("Adventure"); }));
    EXPECT_EQ(get_qvlogin_inf().mPartyID, "u1");

    start();
    EXPECT_TRUE(wait_for([&] { return find("NotView"); }));  // he has agreed once
}

TEST_F(PhoneTest, NoFaultOfTheSdkLeavesADeadScreen) {
    const struct {
        const char *reachable, *event, *parameter, *words;
    } kFaults[] = {
        {"", nullptr, "", "平台初始化失败"},
        {"start_sdk_init", nullptr, "", "平台初始化失败"},  // and never says a word
        {"start_sdk_init start_sdk_login", "sdkInit", "", "平台初始化失败"},
        {"start_sdk_init", "sdkInit", R"({"result": "ok"})", "平台初始化失败"},
        {"start_sdk_init", "sdkLogin", R"({"result": "cancel"})", "(0x003)"},
        {"start_sdk_init", "sdkLogin", R"({"result": "ok"})", "(0xDX1)"},
    };
    login_habits().shows_news = false;
    servers.trouble.silent = true;
    patience = 40;
    for (const auto& fault : kFaults) {
        SCOPED_TRACE(&fault - kFaults);
        const auto sdk = plug_in_sdk(fault.reachable);
        start();
        ASSERT_TRUE(wait_for([&] { return sdk->last_method == "start_sdk_init"; }));
        if (fault.event) NtfApplySdkEvn(fault.event, fault.parameter);
        EXPECT_TRUE(wait_for_box(fault.words));
    }
}

TEST_F(PhoneTest, EachShopHasItsOwnForm) {
    const auto form = [](const std::string& fields) {
        return make_sdk_form(*Json::parse(R"({"uid": "u", "gametoken": "t", )" + fields + "}"));
    };
    const std::string device = "sign_str=" + LCGetDeviceID();
    EXPECT_EQ(form(R"("Type": "PZ", "PzChanel": "9")"), "uid=u&channel=9&token=t");
    EXPECT_EQ(form(R"("Type": "PZ", "PzChanel": "0")"), "uid=u&channel=desk&token=t");
    EXPECT_EQ(form(R"("Type": "DORAVEN", "PzChanel": "9")"), "uid=u&channel=desk&token=t");
    EXPECT_EQ(form(R"("Type": "Vorim")"), "uid=u&channel=desk&" + device);
    EXPECT_EQ(form(R"("appid": "a", "time": 12.5, "sessid": "s")"),
              "appid=a&uid=u&channel=desk&time=12&token=t&sessid=s&" + device);
}

TEST_F(PhoneTest, NewsThatOpenedByThemselvesStartOneLoginHoweverTheyEnd) {
    configure("NoticeUrl," + web.address() + "nowhere\n");
    start();
    ASSERT_TRUE(wait_for([&] { return find("empty"); }));
    EXPECT_TRUE(web.asked("getGameUid").empty());
    events().raise(EVN_IN_BACKGROUND, false);  // back from the browser, say
    ASSERT_TRUE(wait_for([&] { return find("Adventure"); }));

    ASSERT_TRUE(tap("btnNotice"));
    ASSERT_TRUE(tap("btnGO"));
    show_game_notice(find("entryLogin"));
    EXPECT_FALSE(find("btnGO"));  // not before the page has come or failed
    ASSERT_TRUE(tap("btnGO"));
    EXPECT_FALSE(find("btnGO"));
    EXPECT_EQ(web.asked("getGameUid").size(), 1u);
}

TEST(WebPage, IsReadAsWords) {
    using Page = std::vector<PageBlock>;
    EXPECT_EQ(read_web_page("<title>x</title><style>p {}</style><H1 class=a>开门</H1>\n<!-- a > b -->"
                            "<p>一 &amp;\n  <b>二</b><br/>&#x4e09; R&D</p><ul><li>四</li>"),
              (Page{{PageBlock::Heading, "开门"}, {PageBlock::Text, "一 & 二\n三 R&D"}, {PageBlock::Point, "四"}}));
    EXPECT_EQ(read_web_page("<p <<<>&lt;<script>never"), (Page{{PageBlock::Text, "<"}}));
    EXPECT_EQ(read_web_page("<"), Page());
    EXPECT_LT(read_web_page(std::string(2'000'000, 'x')).front().words.size(), 100'000u);
}
