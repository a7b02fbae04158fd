#pragma once

#include <array>
#include <cstdint>
#include <optional>

struct QvBagHERO;

// What a step does to a hero, before and after. All of it is worked out on a copy.

enum HeroStep : int32_t { UP_LEVEL = 1, UP_GRADE = 2, UP_CONN = 3 };

inline constexpr int32_t kPowerRow = 1, kLevelCapRow = 2;  // all other rows are properties (PROP_*)

struct HeroChangeRow {
    int32_t propId = 0;
    int64_t lastVal = 0, curVal = 0;
    bool operator==(const HeroChangeRow&) const = default;
};
using AttributeChanges = std::array<HeroChangeRow, 3>;  // life, attack, armour
using HeroChanges = std::array<HeroChangeRow, 5>;       // power and level cap before those

/// `isUp`: the hero has just made the step; else it lies ahead.
AttributeChanges getBaseAttrChange(const QvBagHERO& hero, HeroStep step, bool isUp, int32_t upNum = 1);
HeroChanges getUpTipAttrShow(const QvBagHERO& hero, HeroStep step, bool isUp);

/// Where a hero stands on either side of a soul link. What the link gives is fought with: its `mHeroUseLv` isn't read.
struct HeroStanding {
    int32_t mHeroLv = 1, mColor = 1, mHeroUseLv = 1;
};
/// `perData` is the hero before a link that has been made already.
AttributeChanges getConnBaseAttr(const QvBagHERO& hero, HeroStanding connData,
                                 std::optional<HeroStanding> perData = {});
HeroChanges getConnTipAttrShow(const QvBagHERO& hero, HeroStanding connData, std::optional<HeroStanding> perData = {});
