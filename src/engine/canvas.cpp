#include "engine/canvas.h"

#include <numbers>

#include "engine/cover.h"

/// The corners never move, and only as many of them are touched as the largest batch needs.
Canvas::Canvas(Size frame) : frame_(frame) { vertices_.reserve(kMostQuads * 4); }

void Canvas::start_frame(Size real_pixels) {
    look = {};
    density_ = frame_.w > 0 ? real_pixels.w / frame_.w : 1;
    used_ = pages_ = 0;
    clips_.clear();
    stencils_ = 0;
}

// Batches ------------------------------------------------------------------------------------------------------------

/// Where this texture's corners say that they come from; makes a new batch when it has no place in this one.
uint8_t Canvas::source_of(const std::shared_ptr<Texture>& texture) {
    if (is_glyph_texture(*texture)) {
        if (textures_[kGlyphs] && textures_[kGlyphs] != texture) flush();
        textures_[kGlyphs] = texture;
        return kGlyphs;
    }
    size_t page = 0;
    while (page < pages_ && textures_[page] != texture) ++page;
    if (page == kPages) {
        flush();
        page = 0;
    }
    if (page == pages_) textures_[pages_++] = texture;
    return static_cast<uint8_t>(page);
}

Canvas::Room Canvas::reserve(const std::shared_ptr<Texture>& texture, size_t quads) {
    if (const size_t wanted = used_ + quads * 4; wanted > vertices_.size()) {
        vertices_.resize(std::min(wanted, kMostQuads * 4));
        if (wanted > vertices_.size()) flush();
    }
    if (texture && texture.get() != last_texture_) {
        last_source_ = source_of(texture);
        last_texture_ = texture.get();
    }
    Vertex* const corners = vertices_.data() + used_;
    used_ += quads * 4;
    return {corners, texture ? last_source_ : kPlain};
}

void Canvas::flush() {
    if (used_ > 0) submit({{vertices_.data(), used_}, textures_});
    used_ = pages_ = 0;
    textures_ = {};
    last_texture_ = nullptr;
}

Color Canvas::mixed(Color tint, bool glow) const {
    if (tint.a == 255 && look.opacity >= 1) return {tint.r, tint.g, tint.b, static_cast<uint8_t>(glow ? 0 : 255)};
    const int alpha = static_cast<int>(static_cast<float>(tint.a) * std::clamp(look.opacity, 0.f, 1.f) + 0.5f);
    const auto part = [alpha](int colour) { return static_cast<uint8_t>((colour * alpha + 127) / 255); };
    return {part(tint.r), part(tint.g), part(tint.b), static_cast<uint8_t>(glow ? 0 : alpha)};
}

/// A corner that lacks only its place.
Canvas::Vertex Canvas::stamp(Color mixed, uint8_t source) const {
    const uint8_t grey = look.grey ? 255 : 0;
    return {0, 0, 0, 0, mixed, source, grey, static_cast<uint8_t>(look.white * 255), 0};
}

Canvas::Vertex Canvas::vertex(Vec2 at, Vec2 pixel, Color mixed, uint8_t source) const {
    const Vec2 place = look.transform(at);
    Vertex corner = stamp(mixed, source);
    corner.x = place.x, corner.y = place.y, corner.u = pixel.x, corner.v = pixel.y;
    return corner;
}

float Canvas::pixels_per_unit() const {
    const Affine& t = look.transform;
    return std::sqrt(std::abs(t.a * t.d - t.b * t.c)) * density_;
}

float Canvas::usual_pixels_per_unit() const { return std::min(frame_.w / 1080, frame_.h / 1920) * density_; }

// Shapes -------------------------------------------------------------------------------------------------------------

namespace {

/// Whether a board that is still to be drawn will lie over all of it.
bool will_be_hidden(const std::array<Vec2, 4>& corners) {
    return std::ranges::any_of(boards_ahead, [&](const BoardAhead& ahead) {
        return std::ranges::all_of(corners, [&](Vec2 corner) { return ahead.hides.contains(corner); });
    });
}

}  // namespace

void Canvas::piece(const Picture& picture, const Rect& box, const Rect& pixels, Color mixed) {
    const Affine& space = look.transform;
    const Vec2 low = space({box.x, box.y});
    const Vec2 right{space.a * box.w, space.b * box.w}, up{space.c * box.h, space.d * box.h};
    if (will_be_hidden({low, low + right, low + up, low + right + up})) return;
    const Room room = reserve(picture.texture, 1);
    const float pixel_right = pixels.x + pixels.w, pixel_low = pixels.y + pixels.h;  // pixels count downwards
    Vertex corner = stamp(mixed, room.source);
    const auto put = [&corner](Vertex& to, Vec2 place, float u, float v) {
        corner.x = place.x, corner.y = place.y, corner.u = u, corner.v = v;
        to = corner;
    };
    put(room.corners[0], low, pixels.x, pixel_low);
    put(room.corners[1], low + right, pixel_right, pixel_low);
    put(room.corners[2], low + up, pixels.x, pixels.y);
    put(room.corners[3], low + right + up, pixel_right, pixels.y);
}

namespace {

/// How a nine-slice lies along one side: three parts of the box, and what each shows of the picture's pixels.
struct Cuts {
    struct Part {
        float place, length, pixel, pixels;
    };
    std::array<Part, 3> parts;

    Cuts(float begin, float length, float low_inset, float high_inset, float pixels, float design) {
        const float insets = low_inset + high_inset;
        const float squeeze = insets > length && insets > 0 ? length / insets : 1;  // a box smaller than its edges
        const float density = design > 0 ? pixels / design : 1;
        const float low = low_inset * squeeze, high = high_inset * squeeze, middle = length - low - high;
        // A middle that is shorter than in the picture shows just its heart: shrunk, it would be drawn from a coarser
        // copy of the picture, and blur the rim.
        const float all = pixels - insets * density, shown = std::min(all, middle * density);
        parts = {Part{begin, low, 0, low_inset * density},
                 {begin + low, middle, low_inset * density + (all - shown) / 2, shown},
                 {begin + length - high, high, pixels - high_inset * density, high_inset * density}};
    }
};

/// The part of a ground's pixels that has the box's shape.
Rect seen_of(const Picture& ground, const Rect& box) {
    const auto [size, all] = std::pair(ground.size, ground.pixels);
    if (box.w <= 0 || box.h <= 0 || size.w <= 0 || size.h <= 0) return all;
    const float scale = std::max(box.w / size.w, box.h / size.h);
    const float w = all.w * box.w / (size.w * scale), h = all.h * box.h / (size.h * scale);
    return {all.x + (all.w - w) / 2, all.y + (all.h - h) * ground.hold, w, h};
}

}  // namespace

void Canvas::picture(const Picture& picture, const Rect& box, Color tint) {
    const Color colour = mixed(tint);
    if (!picture.insets.any()) {
        return piece(picture, box, picture.hold < 0 ? picture.pixels : seen_of(picture, box), colour);
    }

    const Insets& in = picture.insets;
    const Rect& px = picture.pixels;
    const Cuts across(box.x, box.w, in.left, in.right, px.w, picture.size.w);
    const Cuts up(box.y, box.h, in.bottom, in.top, px.h, picture.size.h);
    for (const Cuts::Part& y : up.parts) {
        for (const Cuts::Part& x : across.parts) {
            if (x.length <= 0 || y.length <= 0) continue;
            const float pixel_top = px.y + px.h - y.pixel - y.pixels;  // pixels count downwards
            piece(picture, {x.place, y.place, x.length, y.length}, {px.x + x.pixel, pixel_top, x.pixels, y.pixels},
                  colour);
        }
    }
}

void Canvas::picture_part(const Picture& picture, const Rect& box, const Rect& part, Color tint) {
    const Rect& px = picture.pixels;
    piece(picture, {box.x + part.x * box.w, box.y + part.y * box.h, part.w * box.w, part.h * box.h},
          {px.x + part.x * px.w, px.y + (1 - part.y - part.h) * px.h, part.w * px.w, part.h * px.h}, mixed(tint));
}

void Canvas::fill(const Rect& box, Color color) { piece({}, box, {}, mixed(color)); }

void Canvas::fill_polygon(std::span<const Vec2> corners, Color color) {
    const Color colour = mixed(color);
    for (size_t i = 1; i + 1 < corners.size(); i += 2) {  // a fan; each quad takes two steps of it
        const Room room = reserve(nullptr, 1);
        const Vec2 last = corners[std::min(i + 2, corners.size() - 1)];
        room.corners[0] = vertex(corners[0], {}, colour, room.source);
        room.corners[1] = vertex(corners[i], {}, colour, room.source);
        room.corners[2] = vertex(last, {}, colour, room.source);
        room.corners[3] = vertex(corners[i + 1], {}, colour, room.source);
    }
}

void Canvas::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 way = to - from;
    const float length = way.length();
    if (length <= 0) return;
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2 / length);
    fill_polygon(std::array{from - side, to - side, to + side, from + side}, color);
}

void Canvas::ellipse(Vec2 centre, Vec2 radii, Color color) {
    const float pixels = std::max(radii.x, radii.y) * pixels_per_unit();
    const auto count = static_cast<size_t>(std::clamp(std::sqrt(pixels) * 4, 12.f, 128.f));
    std::vector<Vec2> corners(count);
    for (size_t i = 0; i < count; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(count);
        corners[i] = {centre.x + std::cos(angle) * radii.x, centre.y + std::sin(angle) * radii.y};
    }
    fill_polygon(corners, color);
}

void Canvas::quad(const Picture& picture, const std::array<Vec2, 4>& corners, Color tint, bool glow) {
    const Affine& space = look.transform;
    if (will_be_hidden({space(corners[0]), space(corners[1]), space(corners[2]), space(corners[3])})) return;
    const Color colour = mixed(tint, glow);
    const Room room = reserve(picture.texture, 1);
    const Rect& px = picture.pixels;
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 pixel{px.x + (i % 2 ? px.w : 0), px.y + (i < 2 ? px.h : 0)};
        room.corners[i] = vertex(corners[i], pixel, colour, room.source);
    }
}

void Canvas::triangles(const Picture& picture, std::span<const Corner> corners, bool glow) {
    const Rect& px = picture.pixels;
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        const Room room = reserve(picture.texture, 1);
        for (size_t k = 0; k < 3; ++k) {
            const Corner& corner = corners[i + k];
            const Vec2 pixel{px.x + corner.part.x * px.w, px.y + (1 - corner.part.y) * px.h};
            room.corners[k] = vertex(corner.at, pixel, mixed(corner.tint, glow), room.source);
        }
        room.corners[3] = room.corners[2];  // a quad whose second triangle has no area
    }
}

// Clips --------------------------------------------------------------------------------------------------------------

namespace {

/// The box around a transformed box.
Rect around(const Affine& transform, const Rect& box) {
    const Vec2 a = transform({box.x, box.y}), b = transform({box.x + box.w, box.y}),
               c = transform({box.x, box.y + box.h}), d = transform({box.x + box.w, box.y + box.h});
    const float left = std::min({a.x, b.x, c.x, d.x}), low = std::min({a.y, b.y, c.y, d.y});
    return {left, low, std::max({a.x, b.x, c.x, d.x}) - left, std::max({a.y, b.y, c.y, d.y}) - low};
}

bool is_upright(const Affine& t) {
    return (std::abs(t.b) < 1e-4f && std::abs(t.c) < 1e-4f) || (std::abs(t.a) < 1e-4f && std::abs(t.d) < 1e-4f);
}

}  // namespace

void Canvas::clip(const Rect& box) {
    if (!is_upright(look.transform)) return clip(Picture{}, box);  // a turned box is cut out like a picture
    flush();
    const Rect outer = clips_.empty() ? Rect{0, 0, frame_.w, frame_.h} : clips_.back().box;
    clips_.push_back({outer.meet(around(look.transform, box)), {}, {}, {}});
    set_scissor(clips_.back().box);
}

void Canvas::clip(const Picture& stencil, const Rect& box) {
    flush();
    const Rect outer = clips_.empty() ? Rect{0, 0, frame_.w, frame_.h} : clips_.back().box;
    clips_.push_back({outer.meet(around(look.transform, box)), stencil, box, look.transform});
    set_scissor(clips_.back().box);
    carve(clips_.back(), Stencil::Carve, stencils_++);
    set_stencil(Stencil::Keep, stencils_);
}

void Canvas::unclip() {
    if (clips_.empty()) return;
    flush();
    if (clips_.back().stencil_box.w > 0) {
        carve(clips_.back(), Stencil::Fill, stencils_--);
        set_stencil(stencils_ > 0 ? Stencil::Keep : Stencil::Ignore, stencils_);
    }
    clips_.pop_back();
    set_scissor(clips_.empty() ? Rect{0, 0, frame_.w, frame_.h} : clips_.back().box);
}

void Canvas::carve(const Clip& clip, Stencil how, int depth) {
    const Look kept = look;
    look = {.transform = clip.transform};
    set_stencil(how, depth);
    piece(clip.stencil, clip.stencil_box, clip.stencil.pixels, {});
    flush();
    look = kept;
}

bool Canvas::sees(const Rect& box) const {
    const Rect outer = clips_.empty() ? Rect{0, 0, frame_.w, frame_.h} : clips_.back().box;
    const Rect seen = outer.meet(around(look.transform, box));
    return seen.w > 0 && seen.h > 0;
}
