#pragma once

#include <vector>

#include "score.h"

constexpr int kRate = 44100;

/// Two channels of samples from -1 to 1.
struct Sound {
    std::vector<float> left, right;
};

/// What a voice can be: shapes and instruments.
std::vector<std::string_view> voice_shapes();

/// Plays a score. Music comes out as a ring: what still sounds at its end is heard again at its beginning. Another take
/// of a sound is a little higher or lower, and its noise is another.
Sound play(const Score& score, int take = 0);
