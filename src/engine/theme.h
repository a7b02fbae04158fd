#pragma once

#include <optional>
#include <string_view>

#include "engine/text_block.h"

/// The looks that all screens share, from content/theme.json: change a colour there, and the whole game follows.
///
///     {"colours": {"gold": "#e0a93e"},
///      "texts": {"body": {"size": 30, "colour": "paper"},
///                "price": {"like": "body", "size": 34, "outline": 4, "outline_colour": "ink", "shadow": [0, -4]}}}

/// A colour by its name, or written as #rgb, #rrggbb or #rrggbbaa. An unknown one costs one log line and is white.
Color theme_color(std::string_view name);
std::optional<Color> color_from_hex(std::string_view text);  // only the written ones, without a word in the log

/// A text style by name. An unknown one costs one log line and is the everyday one, "body".
const TextStyle& theme_text(std::string_view name);

/// Reads the file anew: an update brought another, or a test its own.
void reload_theme();
