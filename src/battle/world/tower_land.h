#pragma once

#include "app/screen.h"
#include "engine/node.h"

struct TowerMap;

/// What a tower-defence map looks like: its ground with waters, roads and woods, a pad of stone wherever one can
/// build, and the gate that the monsters are after. Its woods go on so far `beyond` both sides.
Owned<Node> make_tower_land(const TowerMap& map, Size size, float beyond = screen().dw / 2);

/// The place on a straight piece of road that is nearest to another place.
Vec2 nearest_on_leg(Vec2 place, Vec2 from, Vec2 to);
