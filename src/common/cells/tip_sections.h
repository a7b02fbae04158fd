#pragma once

#include <functional>
#include <string>

#include "player/tip_section.h"

class List;

/// How much of a thing a list tells: tips keep to the point, cards tell all.
enum class TipDetail { Short, Full };

/// The headline of the next section; without words only some room.
void add_tip_title(List& list, const std::string& text);

/// Adds what a thing says of itself. Sliders and choices want an answer: those are for the card, and skipped here.
void add_tip_section(List& list, const TipSection& section, TipDetail detail, bool artifact = false);

/// The last line: where one gets the thing. `leave` closes the tip for whoever goes there.
void add_tip_ways(List& list, int32_t thing, std::function<void()> leave);
