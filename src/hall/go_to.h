#pragma once

#include <cstdint>

/// Whether the player may enter a system of the game. If not, he is told why.
bool may_enter(int32_t system);

/// Says that a part of the game is still being built.
void tell_soon(int32_t system);
