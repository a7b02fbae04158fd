#pragma once

#include "common/popups/message_box.h"
#include "engine/node.h"

/// The middle of a message box, or none. `count` is how many the player wants to buy; it must live as long.
Owned<Node> make_box_body(const BoxBody& body, int64_t& count);
