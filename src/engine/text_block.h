#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/glyph_sheet.h"

enum class AlignX { Left, Centre, Right };
enum class AlignY { Bottom, Centre, Top };

struct TextStyle {
    std::string font;  // a name of the theme; "" is the everyday one
    float size = 30;
    Color color;
    float outline = 0;  // its width
    Color outline_color{0, 0, 0, 255};
    Vec2 shadow;  // its way from the text; none at 0, 0
    Color shadow_color{0, 0, 0, 128};
    bool bold = false, italic = false;
    bool even_digits = false;  // digits of one width, so that running numbers don't jump
    float shadow_blur = -1;    // how far its edge spreads; below 0: the further away, the softer

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct TextBox {
    float width = 0;  // wraps there; 0 doesn't
    bool by_word = false;
    bool one_line = false;        // cuts with "···" what goes beyond the width
    AlignX align = AlignX::Left;  // of the lines among each other
    friend bool operator==(const TextBox&, const TextBox&) = default;
};

/// A text laid out and ready to draw.
///
/// Laying out needs no screen: it measures in design units, and the glyphs are drawn for whatever pixels they meet. So
/// a text is crisp on every screen, and a zoom that is under way only stretches it.
class TextBlock {
public:
    TextBlock() = default;
    TextBlock(std::string_view text, const TextStyle& style, const TextBox& box = {}) { set(text, style, box); }

    /// Lays out another text, in the memory of the old one.
    void set(std::string_view text, const TextStyle& style, const TextBox& box = {});

    Size size() const { return size_; }  // as wide as the widest line
    int lines() const { return lines_; }
    float last_line_width() const { return last_line_width_; }
    void draw(Canvas& canvas, Vec2 lower_left, Color tint = {}) const;

private:
    struct Glyph {
        char32_t character = 0;
        Vec2 pen;  // from the block's lower-left corner
    };

    enum Layer { Shadow, Outline, Body };  // from the lowest
    void choose_glyphs(const Canvas& canvas) const;
    void draw_layer(Canvas& canvas, GlyphSheet::Set& glyphs, Vec2 at, Color color) const;

    std::vector<Glyph> glyphs_;
    TextStyle style_;
    Font* font_ = nullptr;
    Size size_;
    int lines_ = 0;
    float last_line_width_ = 0;

    // Which glyphs fit the screen, found when drawing. Sizes are real pixels.
    mutable float glyph_size_ = 0, last_size_ = 0;
    mutable std::array<GlyphSheet::Set*, 3> glyph_sets_{};
};
