#pragma once

#include "tables/castle/upgrade_step.h"
#include "tables/temple.h"

// The next level of what grows in the temple. Its pages, their red dots and the stand-in server ask the same ones.

UpgradeStep statue_step(int32_t statue, int32_t level);
UpgradeStep magic_step(int32_t source, int32_t level);

inline constexpr int32_t kChargesALevel = 10;
/// A charge of the hall, or after the tenth its next level, which takes the rarer item too.
UpgradeStep hall_step(int32_t level, int32_t charges, int32_t cap);

/// Where a star stands while its constellation has come so far: those before the current one are full, later ones dark.
StarProgress star_progress(int32_t star, const StarProgress& current);
/// What its next step makes of it.
StarProgress star_target(const StarProgress& star);
UpgradeStep star_step(const StarProgress& star);

enum class STAR_ST { ST1, ST2, ST3, ST4 };  // out of reach, can be activated, active, full
STAR_ST star_state(int32_t star, const StarProgress& current, int32_t hall_level);
