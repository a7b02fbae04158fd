#pragma once

#include <cmath>
#include <string>

#include "battle/sim/field.h"
#include "engine/node.h"

// The simulation's measures as the screen needs them.

/// Seconds from the start of a blow until it lands.
inline constexpr float kWindUp = BatRule::kSwing * static_cast<float>(BatRule::kStep);

inline Vec2 place_of(BattlePoint point) { return {point.x, point.y}; }
inline std::string whole_text(double value) { return std::to_string(std::llround(value)); }
