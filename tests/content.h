#pragma once

#include "base/files.h"

/// Lets a test use the game's own content.
inline void use_game_content() { open_built_content(); }
