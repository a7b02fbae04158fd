#include "activity/activity.h"

#include <algorithm>
#include <optional>
#include <set>

#include "activity/celebration/windows.h"
#include "activity/events/events.h"
#include "activity/exchange/exchange.h"
#include "activity/festival.h"
#include "activity/hunt/windows.h"
#include "activity/kit/news.h"
#include "activity/maze/maze.h"
#include "activity/spending.h"
#include "activity/star_plan.h"
#include "activity/window/activity_window.h"
#include "activity/window/entries.h"
#include "base/clock.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "common/hub/once_red.h"
#include "gifts/menu_news.h"
#include "gifts/records/offers.h"
#include "net/login_inf.h"
#include "player/events.h"
#include "tables/activity/boost.h"
#include "tables/activity/ids.h"

namespace {

auto count_open_categories() { return std::ranges::count_if(kActivityKinds, is_open_and_not_closed); }

/// The events that run, each with the day that it has come to. These begin at the server's hour, wherever the device
/// is, and for all players in the same second.
using EventDays = std::set<std::pair<int32_t, int64_t>>;

EventDays days_of_events() {
    constexpr int64_t kServerGoesFirst = 3;  // seconds: by then a new game day has come, and asks for all of them
    EventDays days;
    for (const ActivityEntry* event : running_entries()) {
        const TimeWindow window = getActTime(event->system).value_or(TimeWindow{});
        const int64_t since = get_local_time() - kServerGoesFirst - window.start;
        if (since >= 0) days.emplace(event->system, since / 86'400);
    }
    return days;
}

/// Asks when an event has begun or come to another day: each client at another second of the next minute, by which the
/// server is surely as far. Who has a window open asks at once, too.
class EventClock {
public:
    void look() {
        if (!is_data_update()) return;
        const double now = game_clock().steady();
        const std::optional<EventDays> before = std::exchange(days_, days_of_events());
        if (before && before != days_) events().raise(EVN_EVENT_TIMES);
        if (!before || now < asked_until_) return;
        if (!std::ranges::includes(*before, *days_)) {
            due_ = now + kServerIsSlow + static_cast<double>(get_role_id() % 60);
            asked_ = false;
        }
        if (!due_ || (now < *due_ && (asked_ || windows_over_hall().empty()))) return;
        if (now >= *due_) due_.reset();
        asked_ = true;
        events().raise(EVN_ASK_ACTIVITIES);
    }
    /// Whatever begins with it is asked for by itself, as at the start.
    void begin_day() { asked_until_ = game_clock().steady() + 5; }

private:
    static constexpr double kServerIsSlow = 15;  // seconds

    std::optional<EventDays> days_;
    std::optional<double> due_;  // by the steady clock
    double asked_until_ = 0;
    bool asked_ = false;  // before it was due
};

void keep_activities_fresh(BaseNode& world) {
    const auto open = std::make_shared<std::ptrdiff_t>();
    const auto look_at_categories = [open] {
        const auto before = std::exchange(*open, count_open_categories());
        if (*open > before && is_data_update()) events().raise(EVN_ASK_ACTIVITIES);
    };
    world.listen(EVN_WORLD_READY, [open] { *open = count_open_categories(); });
    const auto clock = std::make_shared<EventClock>();
    world.every(1, [clock](double) { clock->look(); });
    world.listen(EVN_NEW_DAY, [clock] { clock->begin_day(); });
    world.listen(MAIN_STATE_UPDATE, look_at_categories);
    world.listen(LEVEL_CHANGE, look_at_categories);
}

bool boost_waits() {
    const QvChzLiCFG* gift = is_chzhu_round_on() ? get_cfg_zhuli(get_boost().mhuCFGId) : nullptr;
    return is_once_red(RID_ACT_602160) || (gift && gift->mPayMny < 1);
}

bool rebate_is_unseen() { return is_once_red(RID_ACT_602350) && is_in_its_time(ACT_PAYFAN_ID); }

}  // namespace

void add_activity() {
    on_game_world(keep_activities_fresh);
    get_main_ctrl().add(SID_ACT, [](const OpenRequest&) { createActivityUI(); });
    for (const int32_t category : kActivityKinds)
        get_main_ctrl().add(category, [category](const OpenRequest&) { createActivityUI(category); });
    add_celebration();
    add_treasure_hunt();
    add_exchanges();
    add_desert_maze();
    add_red_rule({.id = RID_ACT_602160, .lit = boost_waits});
    add_red_rule({.id = RID_ACT_602350, .lit = rebate_is_unseen, .built = RedBuilt::OnRefresh});
    hear_in_world(hear_spending);
    hear_in_world(hear_star_plan_messages);
    hear_in_world(hear_festival_messages);
    keep_festival_known();
    add_events();
}
