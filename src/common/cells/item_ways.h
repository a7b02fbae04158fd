#pragma once

#include <cstdint>
#include <functional>

class RichText;

/// Adds to what is told of a thing the nearest ways to get it, at this stage of the game: "来自：挂机奖励". A touch on
/// one leads there, after `leave` has closed what tells it. Nothing for what comes in no such way.
void add_item_ways(RichText& words, int32_t thing, std::function<void()> leave);
