#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/hand_down.h"
#include "engine/widget.h"

class RichText;

/// A description in a bubble above what was touched, or below it near the screen's upper edge. The next touch anywhere
/// closes it. The text may hold {0xRRGGBBcoloured} words. None without a root node.
Node* add_base_tip(const Node& node, std::string_view text, std::string_view title = {});

/// The same with what an item is, and where one gets it. None for an unknown one, too.
Node* add_item_tip(const Node& node, int32_t item);

/// From now on a touch on the widget opens such a bubble: with the description of an item, or with a text.
void add_base_tip2(Widget* widget, int32_t item);
void add_base_tip3(Widget* widget, std::string text, std::string title = {});

/// Adds to an item's description where one gets it.
inline constexpr HandDown<void(RichText& words, int32_t item)> TELL_ITEM_WAYS;
