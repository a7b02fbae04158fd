#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "common/guide/guide.h"

struct EquipGuide {
    int64_t hero = 0;
    int32_t slot = 0;
};
/// The first hero of the main team with a piece that can be strengthened now.
std::optional<EquipGuide> check_is_equip_guide();

/// Answers WAY_TO_GROW: who is furthest behind, who could wear something better or strengthen a piece, whose next grade
/// is paid for.
std::function<void()> find_way_to_grow(GrowBy growth);
