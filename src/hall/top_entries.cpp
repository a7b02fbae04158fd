#include "hall/top_entries.h"

#include <algorithm>
#include <vector>

#include "activity/events/windows.h"
#include "activity/festival.h"
#include "activity/spending.h"
#include "activity/star_plan.h"
#include "app/countdown.h"
#include "app/view.h"
#include "base/clock.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/hub.h"
#include "engine/button.h"
#include "tables/activity/ids.h"

namespace {

struct HallEvent {
    const char *title, *icon;
    bool (*runs)();
    double (*left)();  // seconds; none where nobody knows
    void (*open)();
    bool (*waits)();  // something can be claimed
};

double star_plan_left() { return star_plan().ends_at - game_clock().steady(); }

bool any_ready(const std::map<int32_t, int32_t>& states) {
    return std::ranges::any_of(states, [](const auto& entry) { return entry.second == REWARD_READY; });
}

bool star_plan_waits() {
    return std::ranges::any_of(star_plan().missions,
                               [](const auto& task) { return task.second.mState == REWARD_READY; }) ||
           std::ranges::any_of(star_plan().plans, [](const auto& plan) { return any_ready(plan.second.mBoxes); });
}

constexpr std::array<HallEvent, kTopEntries.size()> kEvents = {{
    {"累计有礼", "toolbar/entry_rank.png", [] { return !spend_stages().empty(); }, nullptr, create_rank_svr_view,
     [] { return std::ranges::count(spend_stages(), REWARD_READY, &SpendStage::state) > 0; }},
    {"观星计划", "toolbar/entry_stars.png",
     [] { return star_plan_left() > 0 && is_open_and_not_closed(SID_STAR_PLAN); }, star_plan_left,
     [] { get_main_ctrl().onGoToMoudle(SID_STAR_PLAN); }, star_plan_waits},
    {"节日庆典", "toolbar/entry_festival.png", is_lum51_start, nullptr, create_festival_view,
     [] { return any_ready(festival().gifts.mDaySta); }},
}};

struct EntryLayout {
    static constexpr auto kLayout = "hall/MainEntry";
    Button* btn;
    Label *txt, *time;
    Widget* dot;
    void bind(Binder& b) { b("btn", btn)("txt", txt)("time", time)("dot", dot); }
};

/// The world shows and hides it with the right bar; whether there is anything to see in it, its event decides.
class TopEntry : public BaseNode {
public:
    explicit TopEntry(const HallEvent& event) : event_(event), ui_(load<EntryLayout>(Fit::Own)) {
        set_anchor({1, 1});
        layout().set_visible(false);
        ui_.btn->set_picture(event.icon);
        ui_.txt->set_text(event.title);
        ui_.btn->on_click(event.open);
    }

    /// Whether it takes room in the row.
    bool follow_event() {
        const bool runs = event_.runs();
        if (runs && event_.left) count_down(get_local_time() + static_cast<int64_t>(event_.left()));
        layout().set_visible(runs);
        ui_.dot->set_visible(runs && event_.waits());
        return runs;
    }

private:
    /// Anew only for another round of the event: the server counts in whole seconds.
    void count_down(int64_t end) {
        if (std::abs(end - end_) > 2) onTimerSchedule2(ui_.time, end_ = end);
    }

    const HallEvent& event_;
    int64_t end_ = 0;
    EntryLayout ui_;
};

}  // namespace

void add_top_entries(Node& world, Vec2 corner, int z) {
    std::vector<TopEntry*> entries;
    for (size_t i = 0; i < kEvents.size(); ++i) {
        entries.push_back(&world.add(make_node<TopEntry>(kEvents[i]), z));
        entries.back()->set_name(kTopEntries[i]);
    }
    const auto line_up = [entries, corner](double) {
        Vec2 place = corner;
        for (TopEntry* entry : entries) {
            entry->set_position(place);
            if (entry->follow_event()) place.x -= entry->size().w;
        }
    };
    line_up(0);
    world.every(1, line_up);
    for (const EventKey<>* claimed : {&PLAN_STAR_RED_EVN, &RNK_USE_RED})
        world.listen(*claimed, [line_up] { line_up(0); });
}
