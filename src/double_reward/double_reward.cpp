#include "double_reward/double_reward.h"

#include <algorithm>
#include <ranges>

#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "engine/image.h"
#include "protocol/maze.h"
#include "tables/double_reward/ids.h"
#include "tables/guild/ids.h"
#include "tables/relic_run/ids.h"
#include "tables/territory/ids.h"

namespace {

constexpr std::pair<int32_t, int32_t> DoubleActProp[] = {
    {ACT_DOUBLE_ID1, SID_UNION_11103}, {ACT_DOUBLE_ID2, SID_TASK}, {ACT_DOUBLE_ID3, SID_CSD}};

struct Doubles {
    std::vector<DoublePeriod> actDoubleData;
};
std::vector<DoublePeriod>& double_periods() { return session().get<Doubles>().actDoubleData; }

/// The one that runs now; of several, the last.
std::optional<DoublePeriod> running_period() {
    const int64_t now = get_local_time();
    for (const DoublePeriod& period : double_periods() | std::views::reverse) {
        if (period.mStartTime <= now && now < period.mEndTime) return period;
    }
    return {};
}

}  // namespace

void add_double_reward() {
    for (const auto& [activity, system] : DoubleActProp) {
        get_main_ctrl().add(activity, [](const OpenRequest&) { createActDoubleRewardView(); });
        set_act_time(activity,
                     [activity] { return getActDoubleActID() == activity ? getActDoubleActTime() : std::nullopt; });
    }
    on_game_world([](BaseNode& doubles) {
        on_message(doubles, [](const JexMsgActDoubleDataMsgAck& times) {
            if (times.mRet != 0) return;
            double_periods() = times.mActList;
            events().raise(ACT_DOUBLE_UPDATE);
        });
    });
    keep_known(JexMsgActDoubleDataMsg{}, {.in_hall = 0, .on_new_day = true});
}

void sendActDoubleDataMsg() { JexSendMsgToS(JexMsgActDoubleDataMsg{}); }

std::optional<int32_t> getActDoubleActID() {
    const auto period = running_period();
    return period ? std::optional(period->mActID) : std::nullopt;
}

std::optional<TimeWindow> getActDoubleActTime() {
    const auto period = running_period();
    return period ? std::optional(TimeWindow{period->mStartTime, period->mEndTime}) : std::nullopt;
}

int32_t get_doubled_system(int32_t activity) {
    const auto found = std::ranges::find(DoubleActProp, activity, &std::pair<int32_t, int32_t>::first);
    return found == std::end(DoubleActProp) ? 0 : found->second;
}

void add_double_log(Node* icon, bool isDb) {
    if (!icon || !isDb) return;
    if (Node* known = icon->child("doubelLog")) return known->set_visible(true);
    Image& badge = icon->add(make_node<Image>("activity/dailyAct/rchdRK_mwwj_jlIcon.png"), 1000);
    badge.set_name("doubelLog");
    badge.set_anchor({0.5f, 0.5f});
    badge.set_scale(icon->size().w / 150);
    const Rect box = badge.bounding_box();
    badge.set_position({icon->size().w - 0.3f * box.w, icon->size().h - 0.3f * box.h});
}
