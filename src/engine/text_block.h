#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas.h"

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

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct TextBox {
    float width = 0;  // wraps there; 0 doesn't
    bool by_word = false;
    bool one_line = false;  // cuts with "···" what goes beyond the width
    AlignX align = AlignX::Left;
    float line_space = 0;
    friend bool operator==(const TextBox&, const TextBox&) = default;
};

/// A text laid out and ready to draw. Laying out is the dear part, so it is done once and only again when something
/// changed; glyphs come from a texture that all texts share.
class TextBlock {
public:
    TextBlock() = default;
    TextBlock(std::string_view text, const TextStyle& style, const TextBox& box = {});

    Size size() const { return size_; }
    int lines() const { return lines_; }
    float last_line_width() const { return last_line_width_; }
    void draw(Canvas& canvas, Vec2 lower_left, Color tint = {}) const;

private:
    struct Glyph {
        Vec2 at;      // lower-left corner, from the block's
        int id = 0;   // in the shared texture
        Color color;  // of a picture glyph: white
    };

    std::vector<Glyph> glyphs_;
    TextStyle style_;
    Size size_;
    int lines_ = 0;
    float last_line_width_ = 0;
};
