#include "engine/early_glyphs.h"

#include <atomic>
#include <map>
#include <tuple>

#include "base/owner.h"
#include "engine/aside.h"

namespace {

/// Drawn by whoever comes first: a helper, or the main thread when it needs the glyph.
class EarlyGlyph {
public:
    explicit EarlyGlyph(std::function<std::optional<GlyphImage>()> drawer) : drawer_(std::move(drawer)) {}

    void draw() {
        if (begun_.exchange(true)) return;
        image_ = drawer_();
        done_ = true;
        done_.notify_one();
    }
    std::optional<GlyphImage> take() {
        draw();
        done_.wait(false);
        return std::move(image_);
    }

private:
    std::function<std::optional<GlyphImage>()> drawer_;
    std::atomic<bool> begun_ = false, done_ = false;
    std::optional<GlyphImage> image_;
};

/// Each glyph is expected once. Should the sheet lose it later, it is drawn when it's needed.
struct EarlyGlyphs {
    std::map<std::tuple<const Font*, GlyphLook, char32_t>, std::shared_ptr<EarlyGlyph>> all;  // none: taken
};

}  // namespace

void expect_glyphs(Font& font, std::span<const ExpectedGlyph> glyphs) {
    auto& known = app().get<EarlyGlyphs>().all;
    std::vector<std::shared_ptr<EarlyGlyph>> to_draw;
    for (const auto& [character, look] : glyphs) {
        const auto [early, is_new] = known.try_emplace({&font, look, character});
        if (!is_new) continue;
        to_draw.push_back(early->second = std::make_shared<EarlyGlyph>(glyph_drawer(font, character, look)));
    }
    if (to_draw.empty()) return;
    queue_aside(
        [to_draw] {
            for (const auto& glyph : to_draw) glyph->draw();
        },
        Urgency::First);
}

GlyphImage take_glyph(Font& font, char32_t character, const GlyphLook& look) {
    auto& known = app().get<EarlyGlyphs>().all;
    const auto found = known.find({&font, look, character});
    const auto early = found == known.end() ? nullptr : std::exchange(found->second, nullptr);
    std::optional<GlyphImage> image = early ? early->take() : std::nullopt;
    return image ? *std::move(image) : font.draw(character, look);
}
