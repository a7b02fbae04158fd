#include "battle/placement/borders.h"

namespace {

constexpr float kDiagonal = 0.70710678f;

bool reaches_right(Vec2 p, Size s, const Rect& room) { return p.x + s.w / 2 >= right_of(room); }

std::optional<Vec2> toward(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = way.length();
    return length > 0 ? way * (1 / length) : Vec2{0, 1};
}

}  // namespace

std::optional<Vec2> get_bbx_normal(Vec2 p, Size s, const Rect& room) {
    const float across = p.x < room.x ? 1.f : p.x + s.w / 2 > right_of(room) ? -1.f : 0.f;
    const float along = p.y < room.y ? 1.f : p.y > top_of(room) ? -1.f : 0.f;
    if (across == 0 && along == 0) return {};
    return across != 0 && along != 0 ? Vec2{across, along} * kDiagonal : Vec2{across, along};
}

std::optional<Vec2> get_bbx_nml(Vec2 direction, Vec2 p, Size s, const Rect& room) {
    if (p.x < room.x || reaches_right(p, s, room)) return Vec2{0, direction.y <= 0 ? -1.f : 1.f};
    if (p.y <= room.y || p.y >= top_of(room)) return Vec2{direction.x >= 0 ? 1.f : -1.f, 0};
    return {};
}

std::optional<Vec2> get_fix_nml(Vec2 source, Vec2 p, Size s, const Rect& room) {
    const bool at_end = p.y <= room.y || p.y >= top_of(room);
    const Vec2 away{0, p.y < source.y ? -1.f : 1.f};
    if (p.x < room.x) return at_end ? toward(p, source) : away;
    if (reaches_right(p, s, room)) {
        if (p.y < room.y) return Vec2{-kDiagonal, kDiagonal};
        return p.y >= top_of(room) ? Vec2{-kDiagonal, -kDiagonal} : away;
    }
    if (!at_end) return {};
    return p.x <= room.x ? toward(p, source) : Vec2{p.x >= source.x ? 1.f : -1.f, 0};
}

Border check_point_safe(Vec2& p, Size s, const Rect& room) {
    constexpr float kMargin = 5;
    const Vec2 half{s.w / 2, s.h / 2};
    const bool left = p.x <= room.x, right = !left && reaches_right(p, s, room);
    const bool below = p.y <= room.y;
    const bool above = !below && (left ? p.y + half.y : p.y) >= top_of(room);
    if (left) p.x = room.x + kMargin + half.x;
    if (right) p.x = right_of(room) - kMargin - half.x;
    if (below) p.y = room.y + kMargin + half.y;
    if (above) p.y = top_of(room) - kMargin - half.y;
    if (left) return below ? Border::LowerLeft : above ? Border::UpperLeft : Border::Left;
    if (right) return below ? Border::LowerRight : above ? Border::UpperRight : Border::Right;
    return below ? Border::Bottom : above ? Border::Top : Border::Inside;
}
