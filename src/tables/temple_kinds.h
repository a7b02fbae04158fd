#pragma once

#include <cstdint>

/// The temple strengthens whole kinds of units: constellations by their stars, statues by their levels.
enum TempleStarKind : int32_t {
    TEMPLE_STAR_LEAD = 1,
    TEMPLE_STAR_ARMY = 2,
    TEMPLE_STAR_CASTLE = 3,
    TEMPLE_STAR_ARCHER = 4,
    TEMPLE_STAR_BUILD = 5,
    TEMPLE_STAR_MASTER = 6,  // of mage heroes
};

enum StatueKind : int32_t { SHENX_HERO = 1, SHENX_ARMY = 2, SHENX_LEAD = 3, SHENX_BULD = 4 };
