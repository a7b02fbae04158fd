#include "tests/whole/follow_guide.h"

#include <algorithm>

#include "app/in_battle.h"
#include "battle/world/world.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "tests/hands/hands.h"
#include "tests/hands/within_reach.h"

using namespace hands;

namespace {

constexpr double kHurry = 14;

Vec2 place_of(const Node& finger) { return finger.to_world({}); }

void drag_along(const Node& finger) {
    Vec2 from = place_of(finger), to = from;
    for (int looks = 0; looks < 120; ++looks) {  // until it jumps back and begins anew
        pass(1.0 / 60);
        const Vec2 now = place_of(finger);
        if ((now - to).length() > 100) break;
        to = now;
    }
    from = place_of(finger);
    stage().finger_down(0, from);
    pass(0.1);
    for (int step = 1; step <= 12; ++step) {
        stage().finger_move(0, from + (to - from) * (static_cast<float>(step) / 12));
        pass(1.0 / 60);
    }
    pass(0.15);
    stage().finger_up(0, to);
    pass(0.3);
}

void touch(Vec2 point) {
    flick(point);
    pass(0.3);
}

/// Battles take their time; nobody touches anything in them.
bool let_battle_run() {
    bool runs = false;
    for (const char* name : {"batMain", "batCpy"}) {
        BattleWorld* world = GetBattleWorld(name);
        if (!world || !is_battle_run()) continue;
        runs = true;
        world->set_fast_mode(kHurry);
        pass(0.1);
        if ((world = GetBattleWorld(name))) world->set_fast_mode(1);
    }
    return runs;
}

}  // namespace

bool follow_guide() {
    if (const Node* finger = find("GuideInst/finger")) {
        const Vec2 first = place_of(*finger);
        pass(0.5);
        if (!find("GuideInst/finger")) return true;
        if ((place_of(*finger) - first).length() > 20) return drag_along(*finger), true;
        return touch(first), true;
    }
    if (find("GuideInst/talk")) return touch({stage().frame().w / 2, stage().frame().h * 0.9f}), true;
    if (let_battle_run()) return true;
    if (is_reward_window_show()) return close_rewards(), true;
    if (sees("点击空白区域继续") || sees("点击空白处关闭")) return pass(1), tap_outside(), true;
    return false;
}

bool follow_guide_to_end(double seconds) {
    double idle = 0;
    for (double spent = 0; spent < seconds; spent += 0.3) {
        if (follow_guide()) {
            idle = 0;
            continue;
        }
        pass(0.25);
        if ((idle += 0.25) < 5) continue;
        const auto widgets = within_reach();
        const bool free = std::ranges::find(widgets, "batBTN", &Node::name) != widgets.end();
        if (free || idle > 10) return free;
    }
    return false;
}
