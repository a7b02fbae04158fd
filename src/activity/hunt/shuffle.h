#pragma once

#include "engine/geometry.h"

// Before a layer begins its covers dance: blocks turn, columns roll, rows roll, rings turn. It is only a show, and
// after each figure every cover is back at home.

inline constexpr double kShuffleFigureEnds[] = {0.7, 1.05, 1.4, 2.15};  // seconds

/// Where the cover of this column and row is so many seconds after the start. Both count from 0, rows downwards.
Vec2 place_in_shuffle(int column, int row, double seconds);
