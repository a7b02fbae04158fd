/*
 * Shows the state of the connection as a list of text lines, refreshed by a timer unless paused,
 * with a button that asks the game world to reconnect. network_facts gathers the lines from the
 * heartbeat, the ping figures and the packet manager, and the view only copies them into its
 * labels. The panel can also be opened by a pattern of touches on a widget, which SecretTouches
 * recognises.
 */
#include "debug/network_panel.h"

#include <optional>

#include "app/in_game.h"
#include "base/format.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/kit/view_slot.h"
#include "debug/cover.h"
#include "engine/button.h"
#include "engine/list.h"
#include "net/connection.h"
#include "net/heartbeat.h"
#include "net/packet_mgr.h"

namespace {

struct NetworkRow {
    static constexpr auto kTemplate = "line";
    Label* text;
    void bind(Binder& b) { b("text", text); }
};

struct NetworkLayout {
    static constexpr auto kLayout = "debug/Network";
    Button *pause, *reconnect;
    List* lines;
    void bind(Binder& b) { b("btn_pause", pause)("btn_reconnect", reconnect)("lines", lines).row<NetworkRow>(); }
};

std::string yes_or_no(bool flag) { return flag ? "YES" : "NO"; }
std::string as_ping(double milliseconds) { return format_text("%.02f毫秒", {milliseconds}); }

/// Of a moment by the steady clock; one that is none reads 00:00:00.
std::string time_of_day(double moment) {
    if (moment <= 0 || !std::isfinite(moment)) return to_hh_mm_ss(0);
    // The distance from the steady clock's now is added to the device's time: with the steady
    // clock at 500, a moment of 530 is shown as 30 seconds from now.
    const double time = game_clock().device() + moment - game_clock().steady();
    return to_hh_mm_ss(static_cast<double>(seconds_of_day(static_cast<int64_t>(time))));
}

std::vector<std::string> network_facts() {
    // Without a game world there is no heartbeat; its times then read 00:00:00 and its flags NO.
    const HeartBeat* heart = get_battle_world() ? get_battle_world()->heart_beat() : nullptr;
    const PingFigures& ping = ping_figures();
    return {
        "已进游戏: " + yes_or_no(in_game().on),
        "游戏网络: " + std::string(jex_net().GetNet(NET_GAME) ? "运行" : "缺失"),
        "时时Ping: " + as_ping(ping.latest),
        "平均Ping: " + as_ping(ping.mean3),
        "平均Ping: " + as_ping(ping.mean5),
        "下次心跳: " + time_of_day(heart ? heart->next_beat() : 0),
        "心跳响应: " + time_of_day(heart ? heart->awaited_until() : 0),
        "重链接中: " + yes_or_no(heart && heart->reconnecting()),
        "重登陆中: " + yes_or_no(heart && heart->taken_over()),
        "支付操作: " + yes_or_no(get_packet_mgr().paying()),
    };
}

class QvViewInf : public QVBaseUI {
public:
    QvViewInf() : ui_(load<NetworkLayout>()) {
        set_name("ViewND");
        ui_.pause->on_click([this] { set_paused(!mbPause); });
        ui_.reconnect->on_click([] {
            if (GameWorld* world = get_battle_world()) world->enable_reconnect();
        });
        every(0.5, [this](double) {
            if (!mbPause) show_debug_inf();
        });
        // Sets the button's first title and colour; the lines are then filled at once instead of
        // after the first half second.
        set_paused(false);
        show_debug_inf();
    }

private:
    void set_paused(bool paused) {
        mbPause = paused;
        ui_.pause->set_title(paused ? "继续" : "暂停");
        ui_.pause->title().set_color(Color::hex(paused ? 0xff0000 : 0x00ff00));
    }

    void show_debug_inf() {
        // Rows are added on the first call and reused later, so the list does not grow with each
        // refresh. Each line keeps its place in network_facts().
        const std::vector<std::string> facts = network_facts();
        while (lines_.size() < facts.size()) lines_.push_back(ui_.lines->add_row<NetworkRow>().text);
        for (size_t i = 0; i < facts.size(); ++i) lines_[i]->set_text(facts[i]);
    }

    NetworkLayout ui_;
    std::vector<Label*> lines_;
    bool mbPause = false;
};

/// Counts touches from the first one on, in whole seconds of the device's clock.
class SecretTouches {
public:
    // Times are whole seconds. If the first touch begins at 100, a fifth that ends at 102
    // completes the pattern; if it ends at 101 it does not, but a sixth ending at 102 does. A
    // touch that begins at 104 or later drops the count and starts none itself, so the next one is
    // the first again.
    bool completes(TouchPhase phase) {
        const auto now = static_cast<int64_t>(game_clock().device());
        if (phase == TouchPhase::Began && !since_) {
            since_ = now, count_ = 0;
        } else if (phase == TouchPhase::Began && now - *since_ > 3) {
            since_.reset();
        }
        // The order of the tests matters: the count rises only when a touch ends while a pattern
        // is running.
        if (phase != TouchPhase::Ended || !since_ || ++count_ < 5 || now - *since_ < 2) return false;
        // Cleared so that further touches must start a new pattern.
        since_.reset();
        return true;
    }

private:
    std::optional<int64_t> since_;
    int count_ = 0;
};

}  // namespace

void create_debug_view() {
    auto& slot = session().get<ViewSlot<QvViewInf>>();
    const auto make = [&] { return make_node<QvViewInf>(); };
    // While a panel is in the slot, a further call leaves it as it is.
    if (!slot.get()) slot.open(Layer::Message, make, kDebugCover);
}

void open_debug_view_by_touches(Widget& title, std::function<void()> opened) {
    // The counter is shared, so copies of the handler would still count together.
    title.on_touch([touches = std::make_shared<SecretTouches>(), opened = std::move(opened)](const Touch& touch) {
        if (!touches->completes(touch.phase)) return;
        create_debug_view();
        // Called after the panel has been asked for, and also when one was already open.
        if (opened) opened();
    });
}
