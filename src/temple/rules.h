#pragma once

#include <array>
#include <string>

#include "tables/castle.h"
#include "tables/temple/steps.h"
#include "tables/temple_kinds.h"

struct StatueRecord;

// What the player can do in the temple now, read from the store.

inline constexpr std::array<StatueKind, 4> kStatues = {SHENX_HERO, SHENX_ARMY, SHENX_LEAD, SHENX_BULD};
const StatueRecord& get_shenx_data(int32_t statue);  // an empty one until the server has told
bool can_level_up(int32_t statue);
bool can_show_shenx_pick();  // crystals wait to be collected, and nobody has asked for them yet
bool check_shenx_red();

inline constexpr std::array<int32_t, 6> get_magic_show_idxs() { return {5, 1, 2, 3, 4, 6}; }
std::string get_magic_name(int32_t source);
bool getMagicUpSt(int32_t source);

inline constexpr int32_t kStarsInOne = 9;
std::string get_star_title_name(int32_t kind);
StarProgress get_temple_star(int32_t kind);
STAR_ST star_state(int32_t star);
bool isAllMax(int32_t kind);
bool can_raise_constellation(int32_t kind);

void add_temple_reds();
