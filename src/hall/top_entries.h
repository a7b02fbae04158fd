#pragma once

#include <array>
#include <string_view>

#include "engine/geometry.h"

class Node;

inline constexpr std::array<std::string_view, 3> kTopEntries = {"RnkEntry", "PlanStarEntry", "LumCityEntry"};

/// The buttons of the events that the server announces by itself: its ranking, the star plan, the festival. They are
/// children of the world by those names, and line up leftwards from `corner`, each only while its event runs.
void add_top_entries(Node& world, Vec2 corner, int z);
