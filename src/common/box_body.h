#pragma once

#include "common/message_box.h"
#include "engine/node.h"

/// Fills the middle of a message box. `count` is how many the player wants to buy, kept up to date.
void fill_box_body(Node& place, const BoxBody& body, int64_t& count);
