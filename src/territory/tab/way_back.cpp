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

bool overlaps_any(const Rect& box, std::span<const Rect> others) {
    return std::ranges::any_of(others, [&](const Rect& other) {
        const Rect shared = other.meet(box);
        return shared.w > 1 && shared.h > 1;  // beside each other they still touch
    });
}

/// Up or down where it is at a side of the window, else left or right: to the nearest gap between the places.
Vec2 slide_off(std::span<const Rect> places, std::span<const Rect> panels, Size window, Size pointer, Vec2 at) {
    const bool at_side = std::min(at.x, window.w - at.x) < pointer.w / 2 + 2;
    const auto moved = [&](float to) { return at_side ? Vec2{at.x, to} : Vec2{to, at.y}; };
    const auto is_free = [&](Vec2 middle) {
        const Rect box = box_at(middle, pointer);
        const bool inside = box.x >= 0 && box.x + box.w <= window.w && box.y + box.h <= window.h && middle.y >= kLowest;
        return inside && !overlaps_any(box, places) && !overlaps_any(box, panels);
    };
    if (!overlaps_any(box_at(at, pointer), places)) return at;

    std::optional<Vec2> nearest;
    const auto distance = [at](Vec2 point) { return std::abs(point.x - at.x) + std::abs(point.y - at.y); };
    for (const Rect& place : places) {
        const float before = at_side ? place.y - pointer.h / 2 : place.x - pointer.w / 2;
        const float behind = at_side ? place.y + place.h + pointer.h / 2 : place.x + place.w + pointer.w / 2;
        for (const Vec2 gap : {moved(before), moved(behind)}) {
            if (is_free(gap) && (!nearest || distance(gap) < distance(*nearest))) nearest = gap;
        }
    }
    return nearest.value_or(at);
}

}  // namespace

std::optional<WayBack> find_way_back(Size window, Size pointer, Vec2 somebody, std::span<const Rect> panels,
                                     std::span<const Rect> places) {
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
    way.at = slide_off(places, panels, window, pointer, way.at);
    return way;
}
