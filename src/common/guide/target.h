#pragma once

#include <string_view>

#include "engine/node.h"

// Where on the screen the guide points, and whether a finger would get there.

/// Names below names, each at any depth below the one before, among what is shown; the frontmost view is searched
/// first: "btmBTN/batBTN". None where nothing of the kind is there.
Node* find_on_screen(std::string_view path);

/// Its tab has just been opened, and its pictures are still coming.
bool is_in_the_dark(const Node& target);
/// It is shown, bright, and what a finger at its middle would touch. The guide's own layer is no obstacle.
bool can_be_touched(const Node& target);
/// What of it a finger would get there; none where something else would.
const Node* touched_at(const Node& target, Vec2 world);
/// Something else would get the finger over a part of it, or it isn't all on the screen.
bool is_partly_covered(const Node& target);

Vec2 middle_of(const Node& target);      // in the frame
Rect box_on_screen(const Node& target);  // the same, all of it

/// Lists scroll until it is seen.
void bring_into_sight(const Node& target);
