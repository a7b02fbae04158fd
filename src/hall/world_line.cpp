#include "hall/world_line.h"

#include "app/connect_wait.h"
#include "app/events.h"
#include "app/in_game.h"
#include "app/restart.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"
#include "common/kit/locks.h"
#include "device/channel_sdk.h"
#include "net/line_events.h"
#include "player/battle_team.h"

namespace {

constexpr double kFirstBeat = 6;    // seconds after the start
constexpr double kRefreshed = 0.5;  // until the first answers to a refresh have come

}  // namespace

WorldLine::WorldLine(Node& world, std::function<void()> refreshed) : world_(world), refreshed_(std::move(refreshed)) {
    heart_.on_reconnect = [this] {
        broke_ = true;
        create_connect_wait();
    };
    get_packet_mgr().needs.enable_reconnect = [this] { enable_reconnect(); };
    events_.push_back(events().on(EVN_HEART_EVN, [this] {
        if (!in_game()) return;
        if (heart_.reconnecting()) {
            create_connect_wait();
        } else {
            heart_.beat_now();
        }
    }));
    events_.push_back(events().on(EVN_RECONNECTED, [this] { heart_.set_connected(); }));
    events_.push_back(events().on(EVN_GETS_EVN, [this] {
        if (!asks_) renew(ask_in_doubt);
    }));
    events_.push_back(events().on(EVN_CERTAIN, [this] {
        asks_ = false;
        finish_refresh(0);
    }));
    events_.push_back(events().on(EVN_IN_BACKGROUND, [this](const bool& away) { in_background(away); }));
}

void WorldLine::start() {
    heart_.start(kFirstBeat);
    mRefData = true;
    if (broke_) update_data_from_server();
}

void WorldLine::tick() { heart_.send_heart_beat(); }

bool WorldLine::in_game() const { return ::in_game().on; }

/// Outside the game nothing would ever take the overlay away again.
void WorldLine::enable_reconnect() {
    if (in_game()) heart_.enable_reconnect();
}

void WorldLine::in_background(bool away) {
    if (away) return heart_.enter_background();
    if (in_game()) heart_.enter_foreground();
    events().raise(EVN_PAYING, false);  // whoever is back has left the shop's SDK, though it may never say so
}

void WorldLine::give_up() {
    ::in_game().on = false;
    heart_.recv_repeat_login();
    jex_net().release(NET_GAME);
    remove_connect_wait();
}

void WorldLine::recv_repeat_login() { give_up(); }

void WorldLine::remove_connect_wait() { ::remove_connect_wait(); }

void WorldLine::update_data_from_server() { renew(ask_after_break); }

void WorldLine::renew(void (*ask)()) {
    if (!mRefData) return;
    asks_ = true;
    lock_global_touch(TouchLock::Moment, kRefreshed);
    ask();
    set_units_awaited(true);
    finish_refresh(kRefreshed);
}

void WorldLine::finish_refresh(double seconds) {
    const auto finish = [this] {
        get_guide_instance().try_enable_guide_event();
        refreshed_();
    };
    world_.after(seconds, finish, "refreshed");
}

void WorldLine::return_to_login(std::string_view reason) { OnClickResartGame(reason); }

void WorldLine::show_login_er_msg(int32_t code, std::string_view text) {
    give_up();  // or the next try's overlay would cover the box
    ::show_login_er_msg(code, text);
}
