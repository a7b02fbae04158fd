#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/rich_text.h"

/// The markups in which the texts of tables and of chats are written. Each becomes the elements of one rich text, which
/// wraps them and tells which link is touched:
///
///     text.set(read_tags("任命<#ff0000>史诗<!>英雄", theme_text("body")));
///
/// Whatever a text says, it stays readable: sizes are held in bounds, pictures come from the game's resources only, and
/// what is no tag costs nothing.

/// What a screen makes of a tag of its own, in the style that holds there; none: it doesn't know it either.
using OwnTag = std::function<std::optional<RichElement>(std::string_view tag, const TextStyle& now)>;

/// "<#f00>" colour, "<30>" "<+4>" "<-4>" "<*1.5>" "</2>" size, "<!>" back to the start, "<font W04.ttf>",
/// "<img a.png>" "<img_50*50 a.png>", "<blink 新>" "<rotate 新>" "<scale 新>"; "&lt;" and "&gt;" for the brackets.
std::vector<RichElement> read_tags(std::string_view text, const TextStyle& style, const OwnTag& own = {});

/// The same for the short lines of chats and events, where brackets are mostly just that: what is no tag shows as it
/// stands. Blanks before a tag go, "</k>" is one that stays, and "</emoji_3>" a small picture.
std::vector<RichElement> read_line_tags(std::string_view text, const TextStyle& style, const OwnTag& own = {});

/// What another player wrote: emoji, "</k>" and the screen's own "<goto_…>"; all else shows as it stands.
std::vector<RichElement> read_player_text(std::string_view text, const TextStyle& style, const OwnTag& own = {});

/// "还差{tp = 'font' , fi = '|#0f0'}7{tp = 'font'}层": each group in braces sets the style up to the next one.
std::vector<RichElement> read_descriptors(std::string_view text, const TextStyle& style);

/// "</bold_true>词", "</fonts_40>", "</font_W04>", "<#f00>", "<br>", "</img_a.png>": each tag counts for the next
/// words, a font for all that follow.
std::vector<RichElement> read_word_tags(std::string_view text, const TextStyle& style);

/// Ends the text where its first line does, with "···".
void end_at_first_line(std::vector<RichElement>& elements);
