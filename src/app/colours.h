#pragma once

#include <string_view>

#include "engine/geometry.h"

/// A colour as tables write it, "#f0a" or "#feffb2"; black for anything else. The colours of the game's own look have
/// names: `theme_color("gold")`.
Color c3b_parse(std::string_view text);
inline Color c4b_parse(std::string_view text) { return c3b_parse(text); }  // colours always have an alpha

// Around the words on buttons that are
inline constexpr Color C4B_Vau1{130, 103, 30};  // yellow,
inline constexpr Color C4B_Vau2{49, 139, 165};  // light blue,
inline constexpr Color C4B_Vau3{14, 69, 88};    // dark blue,
inline constexpr Color C4B_Vau4{132, 105, 74};  // brown,
inline constexpr Color C4B_Vau5{53, 58, 23};    // grey.
inline constexpr Color C4B_Vau6{64, 55, 38};    // Those words themselves
inline constexpr Color C4B_Vau7{56, 80, 183};   // Around titles

// The grades of things, in their tips
inline constexpr Color IC4B_RED{255, 51, 102};
inline constexpr Color IC4B_ORANGE{255, 222, 173};
inline constexpr Color IC4B_PURPLR{147, 112, 219};
inline constexpr Color IC4B_BULE{0, 191, 255};
inline constexpr Color IC4B_GREEN{144, 238, 144};
inline constexpr Color IC4B_GRAY{119, 136, 153};
