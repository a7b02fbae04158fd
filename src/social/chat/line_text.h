#pragma once

#include <functional>

#include "engine/edit_box.h"
#include "engine/rich_text.h"

struct LineLook {
    TextStyle style;
    std::string speaker = {};            // stands before the words
    std::function<void()> on_goto = {};  // a touch on "点击前往"
    bool from_server = false;            // and so with colours of its own
};

/// Fills a rich text with a line of the chat: its words with their emoji, or a shared hero whom a touch shows.
void show_chat_line(RichText& text, std::string_view line, const LineLook& look);

/// The emoji with which a text begins, for the box in which the player writes.
EditBox::Inlay find_emoji(std::string_view text);

/// Fills a grid with a button for each emoji.
void add_emoji_buttons(Node& grid, float side, const std::function<void(int32_t emoji)>& on_touch);
