#pragma once

#include "engine/geometry.h"

class ItemNode;
class Node;

// What the player has gained flies to where he will find it: currencies in a shower to their counter in the top bar, a
// thing into the bag. Where those aren't on the screen it rises and fades.

enum DropType : int { DROP_TYPE_GOLD = 1, DROP_TYPE_GEMS, DROP_TYPE_EXP, DROP_TYPE_BAG };

/// Begins at the middle of a node, which may go right after the call.
void fly_pickup_in_main(const Node& from, DropType kind);
/// What a cell shows, the same way.
void show_pickup_gold_atlas(const ItemNode& cell);
/// Whoever closes the window from which things fly doesn't want to see them any more.
void stop_pickup_gold_atlas();

/// A few coins from one place to another, both in this node's space. They lie on top of what is in it.
void show_guaji_gold_drop(Vec2 from, Vec2 to, Node& space);
inline constexpr double kFlight = 0.7;  // seconds until the first piece of any flight arrives
