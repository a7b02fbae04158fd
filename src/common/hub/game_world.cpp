#include "common/hub/game_world.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <vector>

#include "app/connect_wait.h"
#include "app/in_game.h"
#include "app/restart.h"
#include "app/root_node.h"
#include "app/update_check.h"
#include "base/game_text.h"
#include "common/kit/locks.h"
#include "device/web_service.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "player/popups.h"

namespace {

constexpr double kLongestEntry = 10;  // seconds
constexpr int32_t kAccountBanned = -2, kClientTooOld = -3;

struct WorldMaker {
    std::function<Owned<GameWorld>()> make;
    std::vector<std::function<void(BaseNode&)>> features;
};

void give_up_game_server(std::string_view text) {
    if (GameWorld* world = get_battle_world()) world->world_lost_nets();
    remove_connect_wait();
    in_game().on = false;
    show_restart_box(text, "GameSvrTryEnd");
}

void entered_too_late() {
    remove_connect_wait();
    show_restart_box(get_game_text(1124, "进入游戏超时, 请稍候再试"), "EnterGameTimeOut");
    get_packet_mgr().dump_lost_recv();
}

void send_to_new_app() {
    lock_global_touch(TouchLock::Channel);
    open_app_page([] { OnClickResartGame("ReconnectFailed"); });
}

}  // namespace

void set_game_world(std::function<Owned<GameWorld>()> create_battle_world) {
    session().get<WorldMaker>().make = std::move(create_battle_world);
}

GameWorld* get_battle_world() {
    DORoruSCN* root = get_dororu_scene();
    return root ? dynamic_cast<GameWorld*>(root->find_view(Layer::Main, "batWld")) : nullptr;
}

void on_game_world(std::function<void(BaseNode&)> begin) {
    session().get<WorldMaker>().features.push_back(std::move(begin));
}

void hear_in_world(std::function<void(QvMsgNode&)> hear) {
    struct Listener : Node {
        QvMsgNode messages;
    };
    on_game_world([hear = std::move(hear)](BaseNode& feature) { hear(feature.add(make_node<Listener>()).messages); });
}

namespace {

std::vector<BaseView*> views_over_hall() {
    std::vector<BaseView*> views;
    DORoruSCN* root = get_dororu_scene();
    if (!root) return views;  // some still tell the server that they close while the session ends
    for (const Layer layer : {Layer::Main, Layer::Top, Layer::Tip}) {
        for (const auto& child : root->layer(layer).children()) {
            auto* view = dynamic_cast<BaseView*>(child.get());
            if (view && view != get_battle_world()) views.push_back(view);
        }
    }
    return views;
}

}  // namespace

std::vector<BaseView*> windows_over_hall() {
    std::vector<BaseView*> windows = views_over_hall();
    std::erase_if(windows, [](const BaseView* view) { return !view->visible(); });
    return windows;
}

/// From the top down: whoever hid below a window is seen once that is gone.
void close_windows_over_hall() {
    for (BaseView* view : views_over_hall() | std::views::reverse) {
        if (view->visible()) view->remove();
    }
}

bool is_data_update() {
    const GameWorld* world = get_battle_world();
    return world && world->is_data_update();
}

std::string get_menu_btm_name() {
    const GameWorld* world = get_battle_world();
    return world ? world->get_menu_btm_name() : "";
}

void dispatch_update_main_power() { events().raise(EVN_REF_POWER); }

void enter_game_world() {
    lock_world_touch(kLongestEntry, entered_too_late);
    if (get_battle_world()) return events().raise(EVN_HEART_EVN);

    const auto& [make, features] = session().get<WorldMaker>();
    if (!make) return join_game_failed("lostWld");
    post_report_data("InitGameWorld", "");
    Owned<GameWorld> world = make();
    world->set_name("batWld");
    GameWorld* shown = show_view(Layer::Main, std::move(world), {.place = Place::Own});
    if (!shown) return;
    for (const auto& begin : features) begin(shown->add(make_node<BaseNode>()));
    shown->init_world_from_server();
}

void try_show_connect_wait() {
    if (get_battle_world()) events().raise(EVN_HEART_EVN);
}

void join_game_failed(std::string_view detail) {
    std::string text = "无法进入游戏, 请重新尝试";
    if (!detail.empty()) text.append("(").append(detail).append(")");
    give_up_game_server(text);
}

void connect_time_out() { give_up_game_server(get_game_text(1008, "连接超时, 请稍候再试")); }

void connect_try_end(std::string_view text) {
    remove_connect_wait();
    show_restart_box(text, "ConnectrGameTryEnd");
}

void show_login_er_msg(int32_t code, std::string_view text) {
    if (code == kClientTooOld) {
        return popups().openTipBox({.text = "请下载最新版本再继续游戏",
                                    .buttons = {{.on_click = send_to_new_app}},
                                    .locked = true,
                                    .stays = true});
    }
    show_restart_box(code == kAccountBanned ? "您的账号因异常而被禁用，请联系客服了解详情。" : text, "ReconnectFailed");
}
