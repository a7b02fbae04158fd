#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "tables/module_rules.h"

class Label;

/// The 04:00 that ends the last of so many days, when today is `day`. None when that is past.
std::optional<int64_t> getActEndTime(int32_t days, int32_t day);
/// When the calendar says that this activity ends; 0 without a time.
int64_t get_act_end(int32_t system);
/// It begins some day, and nothing ends it.
bool is_modoule_act_forever(int32_t system);

/// Shows an activity's time at once, and anew whenever it begins, ends or comes round again: a window can outlive the
/// round in which it was opened. Without a time nothing is shown.
void on_each_round(Label& clock, int32_t system, std::function<void(const TimeWindow& time)> show);
/// Counts down to the end of its round, and stays at "00:00:00" until the next one.
void count_down_round(Label& clock, int32_t system);

/// Counts down to "00:00:00", and says "已结束" from the next second on.
void count_down_to_end(Label& time, int64_t end);
/// The same in two labels, "2天" and "后结束". At the end the first is empty.
void count_down_to_end(Label& time, Label& suffix, int64_t end, const std::string& running = "后结束");
