#pragma once

#include "base/game_text.h"

/// A level in short, wherever a screen has no form of its own for it: "40级".
inline std::string level_text(int64_t level) { return format_game_text(1030, "%d级", {level}); }
