#pragma once

#include "common/kit/markup.h"

/// Texts of the tables colour some of their words, in one of two ways: "{0x00FF0012关}", or with descriptors before and
/// behind them. Windows that show whatever text comes read both.
std::vector<RichElement> read_game_words(std::string_view text, const TextStyle& style);
