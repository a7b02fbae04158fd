#include "common/popups/in_turn.h"

#include <algorithm>
#include <string>
#include <vector>

#include "app/in_battle.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/hub/server_day.h"
#include "common/hub/tab_scene.h"
#include "common/kit/locks.h"
#include "common/popups/message_box.h"
#include "common/popups/reward_window.h"
#include "device/settings.h"

namespace {

constexpr double kLook = 0.1;
constexpr double kCalm = 0.3;    // seconds in which what belongs together comes: a level, and what was won with it
constexpr double kInHall = 0.8;  // and in which the campaign goes on by itself

struct Waiting {
    Unasked kind;
    std::string name;
    std::function<void()> open;
};

struct Turns {
    std::vector<Waiting> waiting;      // in their order
    std::vector<Weak<BaseView>> open;  // what the last one has shown
    double calm = 0;                   // for so many seconds nothing has wanted the player
};
Turns& turns() { return session().get<Turns>(); }

bool is_open() {
    return std::ranges::any_of(turns().open, [](const auto& view) { return view && view->shown(); });
}

/// He has gone to a tab whose pictures are still coming: what opened now would lie over the night.
bool is_tab_dark() {
    const GameWorld* world = get_battle_world();
    return world && std::ranges::any_of(world->children(), [](const auto& child) {
               const auto* tab = dynamic_cast<const TabScene*>(child.get());
               return tab && tab->visible() && tab->is_veiled();
           });
}

bool may_open(const Waiting& next) {
    const GuideInst& guide = get_guide_instance();
    if (next.kind == Unasked::Level) return !guide.is_teaching();
    if (next.kind != Unasked::Offer) return true;
    return turns().calm >= kInHall && windows_over_hall().empty() && guide.get_guide_step() == 0;
}

void open(const Waiting& next) {
    const std::vector<BaseView*> before = windows_over_hall();
    next.open();
    turns().open.clear();
    for (BaseView* view : windows_over_hall()) {
        if (std::ranges::count(before, view) == 0) turns().open.emplace_back(view);
    }
}

void look() {
    auto& [waiting, shown, calm] = turns();
    calm = is_player_wanted() || is_open() || is_tab_dark() ? 0 : calm + kLook;
    if (calm < kCalm) return;
    const auto next = std::ranges::find_if(waiting, may_open);
    if (next == waiting.end()) return;
    const Waiting due = std::move(*next);
    waiting.erase(next);
    open(due);
}

}  // namespace

void open_in_turn(Unasked kind, std::string_view name, std::function<void()> open) {
    std::vector<Waiting>& waiting = turns().waiting;
    if (std::ranges::count(waiting, name, &Waiting::name) > 0) return;
    const auto place = std::ranges::upper_bound(waiting, kind, {}, &Waiting::kind);
    waiting.insert(place, {kind, std::string(name), std::move(open)});
}

std::string offer_name(int32_t system) { return "first_" + std::to_string(system); }

void offer_once_a_day(int32_t system, std::function<void()> open) {
    const std::string name = offer_name(system);
    if (LCGetUserCfgInt(name) == get_server_day()) return;
    open_in_turn(Unasked::Offer, name, [name, open = std::move(open)] {
        LCSetUserCfgInt(name, get_server_day());
        open();
    });
}

bool is_player_wanted() {
    return !is_data_update() || is_battle_run() || GAME_IS_PLAYED.ask() || RESULT_IS_READ.ask() ||
           is_reward_window_show() || is_text_box_open() || is_func_box_open() || is_touch_locked() ||
           get_guide_instance().g_guide_show();
}

bool is_turn_taken() {
    return is_open() || std::ranges::any_of(turns().waiting, [](const Waiting& next) {
               return next.kind != Unasked::Offer && may_open(next);
           });
}

void add_turns() {
    on_game_world([](BaseNode& world) { world.every(kLook, [](double) { look(); }); });
}
