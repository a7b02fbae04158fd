// From the first start into the game, as a new player goes.

#include "app/connect_wait.h"
#include "app/game_notices.h"
#include "app/root_node.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/popups/notice_view.h"
#include "common/popups/pack_down.h"
#include "device/browser.h"
#include "device/package_list.h"
#include "engine/list.h"
#include "engine/stage.h"
#include "login/agreement.h"
#include "login/download_progress.h"
#include "login/entry.h"
#include "login/progress_bar.h"
#include "tour.h"

namespace {

const Node* on_screen(std::string_view name) {
    const Node* node = stage().root().find(name);
    return node && node->shown() ? node : nullptr;
}

/// The widget is there: a picture, then a touch.
bool go_on(std::string_view widget, const std::string& picture) {
    if (!wait_until([&] { return on_screen(widget); }, 20)) return false;
    stage().step(1);
    take_picture(picture);
    return tap(widget);
}

/// One's own servers, then a zone with all its ten; back to one's own for the choice.
bool choose_server() {
    if (!go_on("curServer", "login_3_server") || !wait_until([] { return on_screen("NmSvr"); })) return false;
    const auto& groups = static_cast<const List&>(*on_screen("titleLst"));
    for (const int row : {3, 0}) {
        stage().step(0.5);
        groups.row(row)->set_name("group" + std::to_string(row));
        tap(groups.row(row)->name());
        stage().step(0.5);
        take_picture(row > 0 ? "login_4_zone" : "login_4_choice");
    }
    return tap("NmSvr");
}

/// Four touches where there is nothing to touch, a moment apart.
void show_touch_glows() {
    for (const float across : {0.2f, 0.4f, 0.6f, 0.8f}) {
        const Vec2 point{stage().frame().w * across, stage().frame().h / 40};
        stage().finger_down(0, point);
        stage().finger_up(0, point);
        stage().step(0.06);
    }
    take_picture("login_5_touches");
}

bool way_in() {
    stage().step(0.2);  // before it fades
    take_picture("login_1_splash");
    if (!wait_until([] { return on_screen("prog"); }, 20)) return false;
    stage().step(0.6);
    take_picture("login_2_loading");
    if (!choose_server()) return false;
    show_touch_glows();
    if (!(on_screen("flag") || tap("sel")) || !go_on("Adventure", "login_5_enter")) return false;
    take_picture("login_6_entering");
    return wait_until(get_battle_world, 20) && wait_until([] { return !on_screen("entryLogin"); }, 20);
}

/// The login's picture once more, for what only some players see before it.
Node& login_picture() {
    Node& entry = *show_view(Layer::Main, make_node<QvLoginEntry>(), {.more_z = 500});
    entry.set_visible(true);
    return entry;
}

void await_page() {
    wait_until([] { return !on_screen("loading"); }, 1);
}

const bool way = tour.enter_by(way_in);
const bool update = tour.visit("login_update", [] {
    QvProgBar& bar = QvProgBar::add_to(login_picture());
    bar.set_tip1_text("正在为您下载资源包...");
    bar.set_tip2_text("正在为您下载/更新游戏资源...  (下载: 2/3,  " +
                      make_speed_desc(R"({"CurSpd": 912000, "DownSz": 123456789, "TotalSz": 345678901})") + ")");
    bar.set_prog_percent(39);
});
const bool news = tour.visit("login_news", [] {
    show_login_notice(&login_picture());
    await_page();
});
const bool agreement = tour.visit("login_agreement", [] { login_picture().add(make_node<QvNoteLgn>([] {}), 1000); });
const bool terms = tour.visit("login_terms", [] {
    login_picture().add(make_node<QvNoteLgn>([] {}), 1000);
    tap("zhuc");
});
const bool parts = tour.visit("login_parts", [] {
    get_pack_dwn_mgr().parse_base_pack_inf(
        "Name,Wait,Url\n云上港,0,harbour.zip\n无声森林,0,forest.zip\n冷火山,0,volcano.zip\n");
    get_pack_dwn_mgr().pack_down_over("forest.zip");
    show_pack_down();
});
const bool notice = tour.visit("login_server_notice", [] {
    const auto now = static_cast<int32_t>(get_local_time());
    add_notice_items({{{.mNotId = 1,
                        .mState = 1,
                        .mBeginTM = now,
                        .mEndTime = now + 30,
                        .mTitle = "维护预告",
                        .mMsgMY = "今晚十点关门修墙，大约半个小时。",
                        .mNotUI = 1}}});
});
const bool no_browser = tour.visit("login_no_browser", [] {
    login_picture();
    events().raise(EVN_NO_BROWSER, "https://game.example/notice?channel=desk");
});
const bool lost = tour.visit("login_lost_connection", [] {
    create_connect_wait();
    // It lies above the layers that the tour clears, so it goes with something that lies in one.
    show_view(Layer::Tip, make_node<Node>())->hold(when_ended(remove_connect_wait));
});

}  // namespace
