#pragma once

#include <cstdint>
#include <optional>

/// `cal_unit_power` of a unit that isn't the player's: by its levels alone, without his temple, statues and runes.
double bare_unit_power(int32_t level, int32_t kind, int32_t unit, std::optional<int32_t> command_level = {});
