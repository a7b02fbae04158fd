#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/widget.h"

/// Keeps every touch from what lies behind a node's children, wherever it lands.
Widget& show_touch_mask(Node& node);

/// Blackens what lies behind a node's own children and keeps touches from it.
Widget& create_opacity_mask(Node& node, int opacity = 204);

/// Covers a node, or so much of it, with copies of a picture, from the middle outwards.
void add_full_bkg(Node& node, const std::string& picture, std::optional<Size> size = {});

/// Ornaments up both sides of a background, as far as it reaches. Called again after it has grown or shrunk.
void add_huawen_for_bg(Node& background, float left, float right, float from, float free_at_top = 0);

/// "城堡达到10级可继续升级", with the level in red: what has to grow first. Takes the place of the node's children, at
/// this height or in the middle.
void add_castle_limit(int32_t level, std::string_view text, Node& node, float height = -1,
                      std::string_view colour = "#feffb2");
