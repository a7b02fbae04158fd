#pragma once

#include <array>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/canvas.h"
#include "engine/font.h"

/// The glyphs that texts have used lately, drawn once and kept on one texture.
///
/// Glyphs stand on shelves of about their height. When the sheet is full, the shelf that was looked at longest ago is
/// cleared for new ones.
class GlyphSheet {
public:
    struct Entry {
        float left = 0, low = 0, w = 0, h = 0;  // from the pen, in pixels
        float x = 0, y = 0;                     // on the sheet, from its upper-left corner
        int shelf = kNotDrawn;
    };

    /// The glyphs of one font with one look.
    class Set {
    public:
        Set(GlyphSheet& sheet, Font& font, const GlyphLook& look) : sheet_(sheet), font_(font), look_(look) {}

        /// Draws the glyph where it isn't there; the canvas may use the room of another one.
        const Entry& find(char32_t character, Canvas& canvas) {
            Entry& entry = character < latin_.size() ? latin_[character] : others_[character];
            if (entry.shelf == kNotDrawn) sheet_.draw(font_, character, look_, entry, canvas);
            if (entry.shelf >= 0) sheet_.shelves_[static_cast<size_t>(entry.shelf)].used = sheet_.age_;
            return entry;
        }

    private:
        GlyphSheet& sheet_;
        Font& font_;
        GlyphLook look_;
        std::array<Entry, 128> latin_;  // numbers change all the time, so they are found at once
        std::unordered_map<char32_t, Entry> others_;
    };

    GlyphSheet();
    Set& set(Font& font, const GlyphLook& look);
    const std::shared_ptr<Texture>& texture() const { return texture_; }
    void end_frame() { ++age_; }

private:
    static constexpr int kNotDrawn = -1, kEmpty = -2;

    struct Shelf {
        int y = 0, h = 0, used_w = 0;
        long used = 0;
        std::vector<Entry*> entries;
    };

    void draw(Font& font, char32_t character, const GlyphLook& look, Entry& entry, Canvas& canvas);
    int find_room(int w, int h, Canvas& canvas);

    std::shared_ptr<Texture> texture_;
    std::vector<Shelf> shelves_;
    int used_h_ = 0;
    long age_ = 0;
    std::map<std::pair<Font*, GlyphLook>, std::unique_ptr<Set>> sets_;
};

GlyphSheet& glyph_sheet();
