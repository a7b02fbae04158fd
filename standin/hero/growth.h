#pragma once

#include <vector>

#include "protocol/hero_change.h"
#include "standin/refusals.h"
#include "standin/server.h"

// How one hero grows. Each takes its price and tells the client, or refuses and changes nothing.

Refusal raise_level(StandIn& servers, int64_t hero, const HeroLvUpOpt& step);
Refusal awaken(StandIn& servers, int64_t hero, const std::vector<int64_t>& copies);

/// What the veteran has beyond one hero of nearly every kind.
inline constexpr int64_t kTopHero = 901, kLowHero = 902;  // of the highest grade, with two copies to spare; of level 1
inline constexpr int32_t kKindsNeverMet[] = {10306, 10407, 10507, 10605};
