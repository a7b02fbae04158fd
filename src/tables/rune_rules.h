#pragma once

#include <cstdint>
#include <map>
#include <span>

#include "tables/rune.h"

/// What the rune tables allow a player to do: nurture a slot and raise its star, forge, salvage, swap extra attributes.

/// How far a slot has nurtured one base attribute of its rune at its present star.
struct Nurtured {
    double percent = 0;
    int64_t steps_left = 0;
};
Nurtured nurtured_of(const RuneCsvStarUp& star, int32_t property, double gained);

struct SlotGrowth {
    enum Next { Nurture, StarUp, NeedsCastle, Full } next = Full;
    int64_t steps_left = 0;              // of all attributes together
    const RuneCsvStarUp* row = nullptr;  // what it costs, and which castle it needs
};
/// For a slot at a star that holds this rune and has gained so much of each property.
SlotGrowth slot_growth(const RuneCsvCompose& rune, int32_t star, const std::map<int32_t, double>& gained);

/// How many the player can forge: none before the grade's main stage.
int64_t forgeable_runes(const RuneCsvMake& recipe);
ItemCount salvage_yield(const RuneCsvCompose& rune, int64_t runes);

/// An extra attribute as the server has rolled it.
struct RolledExtra {
    int32_t group = 0, property = 0, target = 0;
};
/// Whether it is worth a place on a rune that has these on its `open_lines`.
bool extra_fits(const RolledExtra& candidate, std::span<const RolledExtra> present, size_t open_lines);
