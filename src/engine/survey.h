#pragma once

#include <cstdint>

/// What `Stage::rehearse` has learned of a frame, beside its cost.
struct Survey {
    double painted = 0;  // how often each pixel, on average
    uint64_t look = 0;   // the same for frames that look the same
};
Survey last_survey();
