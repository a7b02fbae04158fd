#pragma once

#include "engine/node.h"

struct TowerMap;

/// What a tower-defence map looks like: its ground with waters, roads and woods, a pad of stone wherever one can
/// build, and the gate that the monsters are after.
Owned<Node> make_tower_land(const TowerMap& map, Size size);
