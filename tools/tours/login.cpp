// From the first start into the game, as a new player goes.

#include "app/connect_wait.h"
#include "app/root_node.h"
#include "common/game_world.h"
#include "common/pack_down.h"
#include "device/package_list.h"
#include "engine/stage.h"
#include "login/agreement.h"
#include "login/notice.h"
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

bool way_in() {
    stage().step(0.6);
    take_picture("login_1_splash");
    if (!wait_until([] { return on_screen("prog"); }, 20)) return false;
    stage().step(0.6);
    take_picture("login_2_loading");
    return go_on("curServer", "login_3_server") && go_on("NmSvr", "login_4_choice") &&
           (on_screen("flag") || tap("sel")) && go_on("Adventure", "login_5_enter") &&
           wait_until(get_battle_world, 20) && wait_until([] { return !on_screen("entryLogin"); }, 20);
}

const bool way = tour.enter_by(way_in);
const bool news = tour.visit("login_news", [] {
    show_login_notice();
    wait_until([] { return false; }, 1);  // the page comes from the web service
});
const bool agreement = tour.visit("login_agreement", [] { show_view(Layer::Tip, make_node<QvNoteLgn>([] {})); });
const bool parts = tour.visit("login_parts", [] {
    get_pack_dwn_mgr().parse_base_pack_inf("Name,Wait,Url\n云上港,0,a.zip\n无声森林,0,b.zip\n冷火山,0,c.zip\n");
    get_pack_dwn_mgr().pack_down_over("b.zip");
    show_pack_down();
});
const bool lost = tour.visit("lost_connection", [] {
    create_connect_wait();
    get_dororu_scene()->child("NetRecon")->after(1.1, remove_connect_wait);
});

}  // namespace
