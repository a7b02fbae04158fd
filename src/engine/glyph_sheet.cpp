#include "engine/glyph_sheet.h"

#include "base/owner.h"
#include "engine/early_glyphs.h"
#include "engine/texture.h"

namespace {

constexpr int kSide = 2048;  // every OpenGL ES 2 device takes it
constexpr int kGap = 1;      // so that neighbours don't shine through

}  // namespace

GlyphSheet& glyph_sheet() { return app().get<GlyphSheet>(); }

GlyphSheet::GlyphSheet() : texture_(std::make_shared<Texture>(kSide, kSide)) {}

GlyphSheet::Set& GlyphSheet::set(Font& font, const GlyphLook& look) {
    auto& set = sets_[{&font, look}];
    if (!set) set = std::make_unique<Set>(*this, font, look);
    return *set;
}

void GlyphSheet::draw(Font& font, char32_t character, const GlyphLook& look, Entry& entry, Canvas& canvas) {
    const GlyphImage image = take_glyph(font, character, look);
    const int w = image.w + kGap, h = image.h + kGap;
    if (image.w == 0 || image.h == 0 || w > kSide || h > kSide) {
        entry.shelf = kEmpty;
        return;
    }
    const int number = find_room(w, h, canvas);
    Shelf& shelf = shelves_[static_cast<size_t>(number)];
    texture_->write(shelf.used_w, shelf.y, image.w, image.h, image.coverage.data());
    entry = {static_cast<float>(image.left),
             static_cast<float>(image.low),
             static_cast<float>(image.w),
             static_cast<float>(image.h),
             static_cast<float>(shelf.used_w),
             static_cast<float>(shelf.y),
             number};
    shelf.used_w += w;
    shelf.entries.push_back(&entry);
}

int GlyphSheet::find_room(int w, int h, Canvas& canvas) {
    const int wanted = (h + 3) / 4 * 4;
    const auto fits = [&](const Shelf& shelf) { return shelf.h >= wanted && shelf.h <= wanted * 5 / 4 + 4; };
    for (size_t i = 0; i < shelves_.size(); ++i) {
        if (fits(shelves_[i]) && shelves_[i].used_w + w <= kSide) return static_cast<int>(i);
    }
    if (used_h_ + wanted <= kSide) {
        shelves_.push_back({.y = used_h_, .h = wanted, .used = age_});
        used_h_ += wanted;
        return static_cast<int>(shelves_.size()) - 1;
    }

    canvas.flush();  // what was gathered so far still needs the old glyphs
    const auto clear = [](Shelf& shelf) {
        for (Entry* entry : shelf.entries) entry->shelf = kNotDrawn;
        shelf.entries.clear();
        shelf.used_w = 0;
    };
    Shelf* oldest = nullptr;  // that is high enough and that nobody has looked at in this frame
    for (Shelf& shelf : shelves_) {
        const bool free = shelf.h >= wanted && shelf.used < age_;
        if (free && (!oldest || shelf.used < oldest->used)) oldest = &shelf;
    }
    if (oldest) {
        clear(*oldest);
        oldest->used = age_;
        return static_cast<int>(oldest - shelves_.data());
    }
    for (Shelf& shelf : shelves_) clear(shelf);  // higher glyphs than ever are needed: begin anew
    shelves_.clear();
    used_h_ = 0;
    return find_room(w, h, canvas);
}
