#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "tables/castle.h"

struct JXUnitDT;

/// What the castle's and the archers' base attributes are multiplied by at a level.
double cal_castle_atr_F(int32_t level);
double cal_archer_atr_F(int32_t level);

int64_t get_castle_life_value(int32_t level);
int64_t get_castle_defense_Value(int32_t level);
int64_t get_castle_ab_Value(int32_t level);
int64_t get_castle_attack_Value(int32_t level);
int64_t get_archer_att_value(int32_t level);
int64_t get_archer_hp_value(int32_t level);

/// A hero's base attributes by property. Without a unit they are all 0.
using BaseAttributes = std::map<int32_t, int64_t>;
BaseAttributes make_base_atr_of_hero(const JXUnitDT* unit, int32_t level, int32_t grade);

/// One line of what waking a hero up changes: a share of a base attribute and what it gives, one level below and now.
/// The last line is the hero's combat power.
struct WakeUpChange {
    int32_t mPropId = 0;
    double mLastPer = 0;
    int64_t mLastVal = 0;
    double mCurPer = 0;
    int64_t mCurVal = 0;
};

/// `power_at` answers the hero's whole combat power at another wake-up level. Nothing where the level has no row.
std::vector<WakeUpChange> GetWakeUpAtrChange(const JXUnitDT* unit, int32_t level, int32_t grade, int32_t wake_level,
                                             const std::function<double(int32_t)>& power_at);
