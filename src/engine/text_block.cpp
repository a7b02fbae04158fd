#include "engine/text_block.h"

#include "base/text.h"
#include "engine/early_glyphs.h"
#include "engine/line_break.h"
#include "engine/texture.h"

namespace {

constexpr float kLargestGlyph = 400;  // pixels; a zoom beyond it only stretches
constexpr float kWidestEdge = 0.25f;  // of a glyph's size: its outline, the blur of its shadow

// A line is a fifth higher than the text's size, with the square of a Chinese character in its middle.
constexpr float kLineHeight = 1.2f, kBaseline = 0.22f;

/// Not: controls, joiners, changes of direction, and what only varies the character before or puts a mark on it.
bool is_drawn(char32_t c) {
    constexpr std::pair<char32_t, char32_t> kUnseen[] = {
        {0, 0x1f},        {0x7f, 0x9f},     {0x300, 0x36f},   {0x200b, 0x200f}, {0x202a, 0x202e},
        {0x2060, 0x206f}, {0x20d0, 0x20ff}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xe0000, 0x10ffff}};
    return std::ranges::none_of(kUnseen, [c](const auto& range) { return c >= range.first && c <= range.second; });
}

/// Lays characters side by side into lines. Pens count lines downwards until all of them are known.
template <class Glyph>
class Setter {
public:
    Setter(std::vector<Glyph>& glyphs, std::vector<float>& widths, Font& font, const TextStyle& style,
           const TextBox& box)
        : glyphs_(glyphs), widths_(widths), font_(font), style_(style), box_(box) {
        glyphs_.clear();
        widths_.clear();
    }

    void set(std::string_view text) {
        for (Utf8Reader reader(text); !reader.at_end();) {
            char32_t c = reader.next();
            if (c == '\n' && !box_.one_line) {
                end_line();
                continue;
            }
            if (c == '\n' || c == '\t') c = ' ';
            if (is_drawn(c)) put(c);
        }
        if (box_.one_line && box_.width > 0 && width_ > box_.width) cut();
        end_line();
    }

private:
    float advance(char32_t c) {
        const bool digit = style_.even_digits && c >= '0' && c <= '9';
        return (digit ? font_.widest_digit() : font_.advance(c)) * style_.size;
    }

    void put(char32_t c) {
        const float step = advance(c);
        const bool wraps = box_.width > 0 && !box_.one_line;
        if (wraps && glyphs_.size() > line_begin_) {
            if (may_break(glyphs_.back().character, c, box_.by_word)) break_ = glyphs_.size();
            if (pen_ + step > box_.width + 0.01f && c != ' ') wrap();
            if (c == ' ' && glyphs_.size() == line_begin_) return;  // none at the beginning of a new line
        }
        float at = pen_;
        if (style_.even_digits && c >= '0' && c <= '9') at += (step - font_.advance(c) * style_.size) / 2;
        glyphs_.push_back({c, {at, line()}});
        pen_ += step;
        if (c != ' ') width_ = pen_;
    }

    float line() const { return static_cast<float>(widths_.size()); }

    /// Begins a new line, with what the last place to break has behind it.
    void wrap() {
        const size_t from = break_ > line_begin_ ? break_ : glyphs_.size();
        const float begin = from < glyphs_.size() ? glyphs_[from].pen.x : pen_;
        size_t last = from;
        while (last > line_begin_ && glyphs_[last - 1].character == ' ') --last;
        const float width = last > line_begin_ ? glyphs_[last - 1].pen.x + advance(glyphs_[last - 1].character) : 0;
        widths_.push_back(width);
        for (size_t i = from; i < glyphs_.size(); ++i) glyphs_[i].pen = {glyphs_[i].pen.x - begin, line()};
        pen_ -= begin;
        width_ = pen_;
        line_begin_ = break_ = from;
    }

    void end_line() {
        widths_.push_back(width_);
        pen_ = width_ = 0;
        line_begin_ = break_ = glyphs_.size();
    }

    void cut() {
        constexpr char32_t kDot = U'·';  // as wide as a Chinese character, so they move together
        const float step = 0.35f * style_.size, margin = (advance(kDot) - step) / 2;
        while (!glyphs_.empty() && pen_ + 3 * step > box_.width) {
            pen_ = glyphs_.back().pen.x;
            glyphs_.pop_back();
        }
        for (int i = 0; i < 3; ++i, pen_ += step) glyphs_.push_back({kDot, {pen_ - margin, line()}});
        width_ = pen_;
    }

    std::vector<Glyph>& glyphs_;
    std::vector<float>& widths_;
    Font& font_;
    const TextStyle& style_;
    const TextBox& box_;
    float pen_ = 0, width_ = 0;  // of the line; without spaces at its end
    size_t line_begin_ = 0, break_ = 0;
};

/// How the layers of a text are drawn, from the lowest. Glyphs grow by their outline and their blur, and with them the
/// time that it takes to draw one.
std::array<GlyphLook, 3> looks_of(const TextStyle& style, float size) {
    const float scale = size / style.size, widest = size * kWidestEdge;
    const GlyphLook body{.size = size, .italic = style.italic};
    GlyphLook outline = body;
    outline.outline = std::min(widest, style.outline * scale);
    GlyphLook shadow = outline;
    const float soft =
        style.shadow_blur < 0 ? std::max(1.f, style.shadow.length() * scale / 3) : style.shadow_blur * scale;
    shadow.blur = std::min(widest, soft);
    return {shadow, outline, body};
}

/// Real pixels that a unit covers where nothing is zoomed, as the last text was drawn; 0 before the first.
float usual_density = 0;

}  // namespace

void TextBlock::set(std::string_view text, const TextStyle& style, const TextBox& box) {
    if (!font_ || style != style_) {
        TextStyle recoloured = style_;  // then the glyphs are still the right ones
        recoloured.color = style.color, recoloured.outline_color = style.outline_color;
        recoloured.shadow_color = style.shadow_color;
        if (!font_ || style != recoloured) glyph_size_ = 0;
        style_ = style;
        font_ = &find_font(style.font, style.bold);
    }
    static std::vector<float> widths;  // of the lines; kept for its memory
    Setter(glyphs_, widths, *font_, style_, box).set(text);

    lines_ = static_cast<int>(widths.size());
    last_line_width_ = widths.back();
    const float line = style_.size * kLineHeight;
    size_ = {*std::ranges::max_element(widths), static_cast<float>(lines_) * line};
    const float part = box.align == AlignX::Left ? 0 : box.align == AlignX::Centre ? 0.5f : 1;
    for (Glyph& glyph : glyphs_) {
        const auto number = static_cast<size_t>(glyph.pen.y);
        glyph.pen.x += (size_.w - widths[number]) * part;
        glyph.pen.y = static_cast<float>(lines_ - 1 - static_cast<int>(number)) * line + style_.size * kBaseline;
    }

    if (glyph_size_ > 0 || usual_density == 0 || current_context() == 0) return;  // whoever plays unseen has one thread
    const auto looks = looks_of(style_, std::min(style_.size * usual_density, kLargestGlyph));
    static std::vector<ExpectedGlyph> expected;
    expected.clear();
    for (const Glyph& glyph : glyphs_) {
        if (style_.shadow != Vec2{}) expected.push_back({glyph.character, looks[Shadow]});
        if (style_.outline > 0) expected.push_back({glyph.character, looks[Outline]});
        expected.push_back({glyph.character, looks[Body]});
    }
    expect_glyphs(*font_, expected);
}

/// Glyphs are drawn for the pixels that a text covers at rest. While a zoom is under way the old ones are stretched.
void TextBlock::choose_glyphs(const Canvas& canvas) const {
    const float size = std::min(style_.size * canvas.pixels_per_unit(), kLargestGlyph);
    const bool rests = std::abs(size - last_size_) < 0.01f * size;
    last_size_ = size;
    if (glyph_size_ > 0 && (!rests || std::abs(size - glyph_size_) < 0.01f * size)) return;
    usual_density = canvas.usual_pixels_per_unit();
    glyph_size_ = glyph_size_ > 0 ? size : std::min(style_.size * usual_density, kLargestGlyph);
    const auto looks = looks_of(style_, glyph_size_);
    for (const Layer layer : {Shadow, Outline, Body}) glyph_sets_[layer] = &glyph_sheet().set(*font_, looks[layer]);
}

void TextBlock::draw(Canvas& canvas, Vec2 lower_left, Color tint) const {
    if (glyphs_.empty()) return;
    choose_glyphs(canvas);
    const auto mix = [&](Color color) {
        const auto part = [](int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); };
        return canvas.mixed(
            {part(color.r, tint.r), part(color.g, tint.g), part(color.b, tint.b), part(color.a, tint.a)});
    };
    if (style_.shadow != Vec2{}) {
        draw_layer(canvas, *glyph_sets_[Shadow], lower_left + style_.shadow, mix(style_.shadow_color));
    }
    if (style_.outline > 0) draw_layer(canvas, *glyph_sets_[Outline], lower_left, mix(style_.outline_color));
    draw_layer(canvas, *glyph_sets_[Body], lower_left, mix(style_.color));
}

void TextBlock::draw_layer(Canvas& canvas, GlyphSheet::Set& glyphs, Vec2 at, Color color) const {
    // One pixel of a glyph is a step to the right and a step up in the frame. At rest these are the frame's own pixels,
    // and each glyph begins on a whole one: that keeps it sharp.
    const Affine& space = canvas.look.transform;
    const float unit = style_.size / glyph_size_;
    const float pixel = canvas.frame_pixel();
    const bool whole = space.b == 0 && space.c == 0 && std::abs(space.a * unit / pixel - 1) < 0.01f &&
                       std::abs(space.d * unit / pixel - 1) < 0.01f;
    const Vec2 right = whole ? Vec2{pixel, 0} : Vec2{space.a * unit, space.b * unit};
    const Vec2 up = whole ? Vec2{0, pixel} : Vec2{space.c * unit, space.d * unit};
    Canvas::Vertex corner = canvas.stamp(color, Canvas::kGlyphs);

    for (const Glyph& glyph : glyphs_) {
        const GlyphSheet::Entry& entry = glyphs.find(glyph.character, canvas);
        if (entry.w == 0) continue;
        Vec2 pen = space(at + glyph.pen);
        if (whole) pen = {std::round(pen.x / pixel) * pixel, std::round(pen.y / pixel) * pixel};
        const Vec2 low = pen + right * entry.left + up * entry.low;
        const Vec2 across = right * entry.w, high = up * entry.h;
        Canvas::Vertex* to = canvas.reserve(glyph_sheet().texture(), 1).corners;
        const auto put = [&](Vec2 place, float u, float v) {
            corner.x = place.x;
            corner.y = place.y;
            corner.u = u;
            corner.v = v;
            *to++ = corner;
        };
        put(low, entry.x, entry.y + entry.h);
        put(low + across, entry.x + entry.w, entry.y + entry.h);
        put(low + high, entry.x, entry.y);
        put(low + across + high, entry.x + entry.w, entry.y);
    }
}
