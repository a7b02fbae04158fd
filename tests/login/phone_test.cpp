// What lies on the way where players play: agreement, news, and the shop's own login.

#include "app/events.h"
#include "common/popups/notice_view.h"
#include "common/popups/web_page.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "engine/list.h"
#include "engine/picture_file.h"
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
    EXPECT_TRUE(wait_for([&] { return web.asked("reportData").size() >= 2; })) << "the service counts the starts";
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

TEST_F(PhoneTest, NewsShowTheirPicturesAndTables) {
    const auto picture = [&](int side) {
        write_png(storage.folder / "png", {side, side, std::string(static_cast<size_t>(side * side) * 4, '\xff')});
        return read_file(storage.folder / "png");
    };
    web.set_file("small.png", picture(1000));
    web.set_file("huge.png", picture(2049));
    web.set_file(
        "news.html",
        "<noscript>x</noscript><h1>城门</h1><img src=huge.png><img src=small.png><table><tr><th>什么时候<th>谁守着"
        "<tr><td>白天<td>罗格和他的灯<tr><td>夜里<td>薇拉，她的乌鸦，还有每一个睡不着的人"
        "<tr><td>1<td>2<td>3<td>4<td>5<td>6<td>7<td>8<td>9<td>10<td>11</table><p>先吃饭");
    configure("NoticeUrl," + web.address() + "files/news.html\n");
    start();
    ASSERT_TRUE(wait_for([&] { return find("txt_words"); }));
    const auto& rows = static_cast<const List&>(*find("views"));
    EXPECT_TRUE(wait_for([&] { return rows.row(2)->size().h > 700; }));
    EXPECT_EQ(rows.row(1)->size().h, 1) << "too large: it leaves no hole";
    EXPECT_EQ(rows.row(3)->children().size(), 2u);
    EXPECT_EQ(rows.row(6)->children().size(), 6u) << "the long row goes on in the next one";
    EXPECT_EQ(static_cast<const Label&>(*rows.row(7)->children()[4]).text(), "11");
    EXPECT_TRUE(find("scripts"));
}

TEST(WebPage, NamesItsPicturesFromWhereItStandsAndSaysWhatItNeeds) {
    const auto at = [](const char* address) { return address_in_page("https://a.b/news/today?channel=x/y", address); };
    EXPECT_EQ(at("c.png") + " " + at("/c.png") + " " + at("//d/c.png") + " " + at("https://e/c.png"),
              "https://a.b/news/c.png https://a.b/c.png https://d/c.png https://e/c.png");
    EXPECT_EQ(address_in_page("https://a.b?channel=x", "c.png"), "https://a.b/c.png");
    EXPECT_TRUE(needs_scripts("<div id=app></div><script src=a.js></script>"));
    EXPECT_TRUE(needs_scripts("<noscript>no</noscript><p>words"));
    EXPECT_FALSE(needs_scripts("<p>words<script>count()</script>"));
}

TEST(WebPage, IsReadAsWords) {
    using Page = std::vector<PageBlock>;
    EXPECT_EQ(read_web_page("<title>x</title><style>p {}</style><H1 class=a>开门</H1>\n<!-- a > b -->"
                            "<p>一 &amp;\n  <b>二</b><br/>&#x4e09; R&D</p><ul><li>四</li>"),
              (Page{{PageBlock::Heading, "开门"}, {PageBlock::Text, "一 & 二\n三 R&D"}, {PageBlock::Point, "四"}}));
    EXPECT_EQ(read_web_page("<p <<<>&lt;<script>never"), (Page{{PageBlock::Text, "<"}}));
    EXPECT_EQ(read_web_page("<p>等级<30级的玩家</p>x <3"),
              (Page{{PageBlock::Text, "等级<30级的玩家"}, {PageBlock::Text, "x <3"}}));
    EXPECT_EQ(
        read_web_page("前<img class=a SRC='/a.png'/>后<table><tr><th>奖<th>数<tr><td><p>钻石</p></td><td>5</table>完"),
        (Page{{PageBlock::Text, "前"},
              {PageBlock::Picture, "/a.png"},
              {PageBlock::Text, "后"},
              {PageBlock::Row, "", {"奖", "数"}},
              {PageBlock::Row, "", {"钻石", "5"}},
              {PageBlock::Text, "完"}}));
    for (const char* cut_off : {"<img src=", "<img src=\"", "<table><tr><td>", "<td><img"}) {
        EXPECT_LT(read_web_page(cut_off).size(), 2u) << cut_off;
    }
    for (const char* piece : {"x", "&#x4e00;", "x<br>", "<img>x"}) {
        std::string page;
        while (page.size() < 2'000'000) page += piece;
        EXPECT_LT(read_web_page(page).front().words.size(), 100'000u) << piece;
    }
}
