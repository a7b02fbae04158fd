#pragma once

#include <functional>

#include "engine/rich_text.h"

struct LineLook {
    TextStyle style;
    std::string speaker = {};            // stands before the words
    std::function<void()> on_goto = {};  // a touch on "点击前往"
};

/// Fills a rich text with a line of the chat: its words with their emoji, or a shared hero whom a touch shows.
void show_chat_line(RichText& text, std::string_view line, const LineLook& look);

/// Fills a grid with a button for each emoji.
void add_emoji_buttons(Node& grid, float side, const std::function<void(int32_t emoji)>& on_touch);
