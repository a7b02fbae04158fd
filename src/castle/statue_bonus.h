#pragma once

#include <cstdint>

#include "tables/temple_kinds.h"

/// A value with what the player's statue of that kind adds to it.
double add_shenx_prop(int32_t property, double value, StatueKind statue);

// What a unit has at a level by its own growth and by the statue
double get_lead_attack_shenx(int32_t leader, int32_t level, int32_t command_level);
double get_lead_life_shenx(int32_t leader, int32_t level, int32_t command_level);
double get_lead_defence_shenx(int32_t leader, int32_t level, int32_t command_level);
double get_army_attack_shenx(int32_t army, int32_t level);
double get_army_life_shenx(int32_t army, int32_t level);
double get_army_defence_shenx(int32_t army, int32_t level);
double get_build_attack_shenx(int32_t building, int32_t level);
