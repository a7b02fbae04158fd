#pragma once

#include <optional>
#include <string>

#include "tables/item_kinds.h"
#include "territory/registry.h"

// What the player's cities pay in a day.

/// A hero who isn't the player's governs nothing.
Governor governor_of(const JXCityCsv& city, int64_t hero);

/// Nothing for a city of which no record has come yet.
CityYield get_yield_build(const LandItemData& city, int32_t item = ITM_MY_GOLD);

/// Of all captured cities, or of those of one CityType.
double cul_city_prop_yield(std::optional<int32_t> sub_type, int32_t item);
inline double cul_city_gold_yield() { return cul_city_prop_yield({}, ITM_MY_GOLD); }

struct GroupYield {
    double total = 0, bonus = 0;  // the bonus is a part of the total
};
/// Of the captured cities in the group of this one.
GroupYield get_city_group_yield(int32_t territory, int32_t item);

/// By the day, or by the hour, minute or second where that would be too long.
std::string get_yield_str(double total);
std::string a_day_text(double amount);  // "1200/天"

/// The picture of what a mine of this MineType yields.
std::string mine_goods_icon(int32_t type);
