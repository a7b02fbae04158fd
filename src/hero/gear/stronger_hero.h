#pragma once

#include <cstdint>
#include <optional>

struct EquipGuide {
    int64_t hero = 0;
    int32_t slot = 0;
};
/// The first hero of the main team with a piece that can be strengthened now.
std::optional<EquipGuide> check_is_equip_guide();

/// The guide speaks of him after a defeat: who could wear something better, else whose piece can be strengthened. False
/// where there is none.
bool choose_stronger_hero();
