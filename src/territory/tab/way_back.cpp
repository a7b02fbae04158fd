#include "territory/tab/way_back.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kLowest = 250;  // above the hall's bar

/// As far from the middle towards a point as the pointer still fits into the window.
Vec2 walk_out(Size window, Size pointer, Vec2 towards) {
    const Vec2 middle{window.w / 2, window.h / 2}, way = towards - middle;
    const Vec2 room{middle.x - 1 - pointer.w / 2, middle.y - 1 - pointer.h / 2};
    float part = 1;
    if (way.x != 0) part = std::min(part, room.x / std::abs(way.x));
    if (way.y != 0) part = std::min(part, room.y / std::abs(way.y));
    return middle + way * part;
}

Rect box_at(Vec2 middle, Size pointer) {
    return {middle.x - pointer.w / 2, middle.y - pointer.h / 2, pointer.w, pointer.h};
}

/// Off a panel by the shortest way that stays inside the window: below or above it, or beside it.
Vec2 move_off(const Rect& panel, Size window, Size pointer, Vec2 at) {
    const bool high = panel.y + panel.h / 2 > window.h / 2, right = panel.x + panel.w / 2 > window.w / 2;
    const float y = high ? panel.y - pointer.h / 2 : panel.y + panel.h + pointer.h / 2;
    const float x = right ? panel.x - pointer.w / 2 : panel.x + panel.w + pointer.w / 2;
    const bool room = x >= pointer.w / 2 && x <= window.w - pointer.w / 2;
    return room && std::abs(x - at.x) < std::abs(y - at.y) ? Vec2{x, at.y} : Vec2{at.x, y};
}

}  // namespace

std::optional<WayBack> find_way_back(Size window, Size pointer, Vec2 somebody, std::span<const Rect> panels) {
    const bool inside = Rect{0, 0, window.w, window.h}.contains(somebody);
    const auto hides = [&](const Rect& panel) { return panel.contains(somebody); };
    if (inside && std::ranges::none_of(panels, hides)) return std::nullopt;

    WayBack way{.at = walk_out(window, pointer, somebody)};
    const Vec2 direction = somebody - Vec2{window.w / 2, window.h / 2};
    if (direction != Vec2{}) way.angle = -std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
    for (const Rect& panel : panels) {
        const Rect shared = panel.meet(box_at(way.at, pointer));
        if (shared.w > 0 && shared.h > 0) way.at = move_off(panel, window, pointer, way.at);
    }
    way.at.y = std::max(way.at.y, kLowest);
    return way;
}
