#pragma once

#include <string_view>

/// Where a line of Chinese or Latin text may end.

/// Whether a character takes a whole square, so that a line may break on either side of it.
inline bool is_wide(char32_t c) {
    return (c >= 0x2e80 && c < 0xd800) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xfe30 && c < 0xfe50) ||
           (c >= 0xff00 && c < 0xff61) || c >= 0x1f000;
}

/// What a line may not begin with: what closes, and what belongs to the word before.
constexpr std::u32string_view kClosing = U"，。、！？；：）》」』】〕”’…—％·～,.!?;:)]}%";
/// What a line may not end with.
constexpr std::u32string_view kOpening = U"（《「『【〔“‘￥([{+";

inline bool may_break(char32_t before, char32_t after, bool by_word) {
    if (after == ' ' || kClosing.find(after) != kClosing.npos || kOpening.find(before) != kOpening.npos) return false;
    const bool digit = after >= '0' && after <= '9';  // "3/10" stays whole
    const bool in_address = (before == '/' || before == '?' || before == '&') && after != '/' && !digit;
    return !by_word || before == ' ' || before == '-' || in_address || is_wide(before) || is_wide(after);
}
