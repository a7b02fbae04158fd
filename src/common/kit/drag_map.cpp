#include "common/kit/drag_map.h"

#include <algorithm>

namespace {

constexpr float kDragged = 50;  // a finger that has gone so far wants to move the map, not to open something

}  // namespace

DragMap::DragMap(Widget& map, float edge, float zoom) : map_(map), edge_(edge) {
    const Size window = map.parent()->size(), whole = map.size();
    map.set_anchor({0, 0});
    map.set_scale(std::max({zoom, window.w / whole.w, (window.h + 2 * edge) / whole.h}));
    map.on_touch([this](const Touch& touch) { touched(touch); });
}

void DragMap::touched(const Touch& touch) {
    if (touch.phase != TouchPhase::Moved) {
        mbTchMv = false;
        return;
    }
    const Node& window = *map_.parent();
    const Vec2 now = window.from_world(touch.now), way = now - window.from_world(touch.start);
    if (std::max(std::abs(way.x), std::abs(way.y)) >= kDragged) mbTchMv = true;
    set_map_position(map_.position() + now - window.from_world(touch.last));
}

bool DragMap::is_tap(Node& thing, const Touch& touch) const {
    const bool held = touch.phase == TouchPhase::Began || (touch.phase == TouchPhase::Moved && !mbTchMv);
    thing.set_white(held ? 0.2f : 0);
    return touch.phase == TouchPhase::Ended && !mbTchMv;
}

void DragMap::show(Vec2 place) {
    const Size window = map_.parent()->size();
    set_map_position(map_.position() + Vec2{window.w / 2, window.h / 2} - to_window(place));
}

void DragMap::set_map_position(Vec2 wanted) {
    const Size window = map_.parent()->size();
    const Rect whole = map_.bounding_box();
    map_.set_position({std::clamp(wanted.x, std::min(0.f, window.w - whole.w), 0.f),
                       std::clamp(wanted.y, std::min(-edge_, window.h - whole.h + edge_), -edge_)});
    if (on_moved_) on_moved_();
}
