#include "purchase/haste.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "app/screen.h"
#include "base/clock.h"
#include "base/owner.h"
#include "common/kit/toast.h"
#include "common/popups/reward_window.h"
#include "engine/node_tree.h"

namespace {

constexpr float kUnderTheFinger = 150;  // design units

/// Where the player touches, and when by the steady clock.
struct Taps {
    Vec2 latest;
    double latest_at = -1;
    bool is_second = false;      // of a double tap
    std::vector<Vec2> at_gains;  // the last ones while these were shown: some tap with two thumbs
    bool are_past = false;       // those gains: the next ones begin anew
    double closed_at = -1;
    double hasty_at = -1;  // the last press that didn't count
};
Taps& taps() { return session().get<Taps>(); }

bool is_under_the_finger(Vec2 place) { return (place - taps().latest).length() < kUnderTheFinger * screen().scale; }

void see_touch(Vec2 place) {
    constexpr size_t kKept = 4;
    constexpr double kDoubleTap = 0.28;  // seconds
    const double now = game_clock().steady();
    taps().is_second = now < std::exchange(taps().latest_at, now) + kDoubleTap && is_under_the_finger(place);
    taps().latest = place;
    if (!is_reward_window_show()) return;
    std::vector<Vec2>& kept = taps().at_gains;
    if (std::exchange(taps().are_past, false)) kept.clear();
    kept.push_back(place);
    if (kept.size() > kKept) kept.erase(kept.begin());
}

bool is_where_gains_were_tapped() { return std::ranges::any_of(taps().at_gains, is_under_the_finger); }

}  // namespace

bool is_hasty() {
    constexpr double kToRead = 1, kInARow = 0.5;  // seconds
    const double now = game_clock().steady();
    const bool is_late = now >= taps().closed_at + kToRead && now >= taps().hasty_at + kInARow;
    if (is_late || !is_where_gains_were_tapped()) return taps().is_second;
    taps().hasty_at = now;
    show_pop_tips("请看清价格，再点一次");
    return true;
}

void watch_haste(Node& world) {
    world.listen(TOUCH_BEGAN, see_touch);
    world.listen(CLOSE_REWARD_LAYER, [] {
        taps().are_past = true;
        taps().closed_at = game_clock().steady();
    });
}
