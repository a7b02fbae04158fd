#include "standin/activity/rounds.h"

#include "standin/resets.h"
#include "tables/module_rules.h"

namespace {

TimeWindow round_of_event(int32_t system) {
    const ModuleFacts now{.server_time = now_seconds()};
    if (const auto week = get_modoule_week_time(system, now)) return *week;
    return get_modoule_act_time(system, now).value_or(TimeWindow{});
}

}  // namespace

int64_t start_of_round(int32_t system) { return round_of_event(system).start; }

bool event_runs(int32_t system) {
    const TimeWindow round = round_of_event(system);
    return round.start <= now_seconds() && now_seconds() < round.end;
}

void pass_to_event(StandIn& servers, int32_t system) {
    constexpr int kLongestWait = 31;  // days
    const auto lasts = [&] { return event_runs(system) && round_of_event(system).end > now_seconds() + 86'400; };
    for (int day = 0; day < kLongestWait && !lasts(); ++day) pass_days(servers);
}
