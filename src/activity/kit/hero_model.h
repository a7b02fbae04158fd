#pragma once

#include <cstdint>

class Node;

/// A hero's large moving picture, standing on the middle of the node's lower edge, in place of the one before.
/// `look` is a row of the display table; a hero's own has his unit's id.
void onHeroAnimation(Node& stage, int32_t look, float scale = 1);
