#pragma once

#include <cstdint>

inline constexpr int32_t kSoundRaised = 2090002, kSoundUnlocked = 2010001, kSoundRune = 2020001, kSoundForge = 2090001;
