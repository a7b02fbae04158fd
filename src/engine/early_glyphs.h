#pragma once

#include <span>

#include "engine/font.h"

/// A new window has up to 240 glyphs that nobody has drawn yet, and each takes long. So a text says which ones it will
/// need as soon as it is laid out: while the window is still being built, they are drawn beside the main thread.
struct ExpectedGlyph {
    char32_t character = 0;
    GlyphLook look;
};
void expect_glyphs(Font& font, std::span<const ExpectedGlyph> glyphs);

/// The glyph, drawn early or just now.
GlyphImage take_glyph(Font& font, char32_t character, const GlyphLook& look);

/// What draws a glyph on any thread; it gives none where this font lacks the character.
std::function<std::optional<GlyphImage>()> glyph_drawer(const Font& font, char32_t character, const GlyphLook& look);
