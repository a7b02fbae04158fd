#pragma once

#include <algorithm>

#include "engine/node.h"

/// Makes a number or a short text smaller where it would be wider than its place.
inline void fit_width(Node& node, float most) { node.set_scale(node.size().w > most ? most / node.size().w : 1.f); }
