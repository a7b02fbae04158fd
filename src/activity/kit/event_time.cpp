#include "activity/kit/event_time.h"

#include "app/countdown.h"
#include "base/game_day.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "engine/label.h"
#include "tables/system.h"

namespace {

std::string ended_text() { return get_game_text(1904, "已结束"); }

void count_past_zero(Label& time, int64_t end, std::function<void()> ended) {
    if (end <= get_local_time()) {
        stop_countdown(time);
        return ended();
    }
    const auto words = [](int64_t left) { return format_time_seconds(static_cast<double>(left - 1)); };
    count_down(time, {end + 1, words, std::move(ended)});
}

}  // namespace

std::optional<int64_t> getActEndTime(int32_t days, int32_t day) {
    if (days < day) return {};
    return next_game_day(get_local_time()) + int64_t{days - day} * 86'400;
}

int64_t get_act_end(int32_t system) { return getActTime(system).value_or(TimeWindow{}).end; }

bool is_modoule_act_forever(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    return row && row->mOpenCdt == RULE_ID_PERIOD && row->mCloseCdt == RULE_ID_NONE;
}

void on_each_round(Label& clock, int32_t system, std::function<void(const TimeWindow& time)> show) {
    auto look = [system, show = std::move(show), known = std::optional<std::pair<int64_t, bool>>()](double) mutable {
        const auto time = getActTime(system);
        if (!time) return;
        const std::pair now{time->end, time->start <= get_local_time() && get_local_time() < time->end};
        if (known == now) return;
        known = now;
        show(*time);
    };
    look(0);
    clock.every(1, std::move(look), "round");
}

void count_down_round(Label& clock, int32_t system) {
    on_each_round(clock, system, [&clock](const TimeWindow& time) {
        count_down(clock, {.end = time.start <= get_local_time() ? time.end : 0});
    });
}

void count_down_to_end(Label& time, int64_t end) {
    count_past_zero(time, end, [&time] { time.set_text(ended_text()); });
}

void count_down_to_end(Label& time, Label& suffix, int64_t end, const std::string& running) {
    suffix.set_text(running);
    count_past_zero(time, end, [&time, &suffix] {
        time.set_text("");
        suffix.set_text(ended_text());
    });
}
