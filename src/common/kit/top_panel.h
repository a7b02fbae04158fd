#pragma once

#include <functional>

#include "engine/node.h"

/// Shows one small thing above the hall and its windows, such as what is in a chest, until the player touches anything
/// beside it. There is one at a time: a second one takes the first one's place, and nobody hears of the first any more.
///
/// The content's position is where it lies on the screen, in world space. `closed` is called when the player has closed
/// it, and may show the next one. Gives the panel; without content there is none any more.
Node* show_top_panel(std::function<void()> closed, Owned<Node> content, bool mask = true);
void remove_top_panel();  // calls nothing
