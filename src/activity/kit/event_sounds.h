#pragma once

#include "app/sounds.h"

/// What the events' shows sound like; see content/game/sounds.csv.
enum EventSound : int32_t {
    kLightStepSound = 2100001,
    kStoneTurnSound,
    kStonesDanceSound,
    kGateOpenSound,
    kBlessingSound,
};
