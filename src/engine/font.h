#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/geometry.h"

/// A glyph as FreeType draws it: how much of each pixel it covers, and where it lies from the pen.
struct GlyphImage {
    int w = 0, h = 0;
    int left = 0, low = 0;          // from the pen to the lower-left corner, in pixels
    std::vector<uint8_t> coverage;  // from the upper-left corner
};

/// How a glyph is drawn, in real pixels.
struct GlyphLook {
    float size = 0;
    float outline = 0;  // a body thicker by so much on each side
    float blur = 0;
    bool bold = false, italic = false;
    friend auto operator<=>(const GlyphLook&, const GlyphLook&) = default;
};

/// One font file. It measures at no size at all, so that a layout holds for every screen, and draws at any.
class Font {
public:
    Font(const std::string& file, int face);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    bool works() const;  // otherwise it measures at a guess and draws nothing

    /// How far the pen moves on, as a part of the font's size.
    float advance(char32_t character) {
        const auto& page = advances_[character >> 8 & 0xff];
        const float known = character < 0x10000 && page ? (*page)[character & 0xff] : -1;
        return known >= 0 ? known : measure(character);
    }
    float widest_digit();
    GlyphImage draw(char32_t character, const GlyphLook& look);

private:
    float measure(char32_t character);

    struct Face;
    std::unique_ptr<Face> face_;
    std::array<std::unique_ptr<std::array<float, 256>>, 256> advances_;  // of the common characters
    float widest_digit_ = -1;
};

/// The font behind a name of the theme: a file of the resources, else a weight of the family that the system has.
Font& find_font(const std::string& name, bool bold);
