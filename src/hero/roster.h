#pragma once

#include <cstdint>
#include <vector>

inline constexpr int32_t RACE_ALL = 0;

/// The player's heroes of a race: those of the team first, then by level, grade, race and kind.
std::vector<int64_t> getHeroSortedList(int32_t race = RACE_ALL);
/// Those of a list that are of a race, in its order.
std::vector<int64_t> getHerosWithRaceType(int32_t race, std::vector<int64_t> heroes);

/// A locked hero is never used up. The answer raises HERO_LOCK_EVENT.
void sendHeroLockMsg(int64_t hero, int32_t lockSt);
