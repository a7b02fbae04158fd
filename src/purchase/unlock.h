#pragma once

#include <cstdint>
#include <functional>

class Node;

/// Calls when a stage that the player has passed opens this system, and at the start where it is open already.
void when_stage_opens(Node& world, int32_t system, std::function<void()> ask);
