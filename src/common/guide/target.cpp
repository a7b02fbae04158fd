#include "common/guide/target.h"

#include <algorithm>
#include <ranges>
#include <span>
#include <vector>

#include "app/root_node.h"
#include "app/screen.h"
#include "base/text.h"
#include "common/hub/tab_scene.h"
#include "engine/button.h"
#include "engine/scroll_view.h"

namespace {

using Names = std::span<const std::string_view>;

Node* find_below(Node& node, Names names) {
    if (!node.visible()) return nullptr;
    if (node.name() == names.front()) {
        if (names.size() == 1) return &node;
        for (const auto& child : node.children()) {
            if (Node* found = find_below(*child, names.subspan(1))) return found;
        }
    }
    for (const auto& child : node.children()) {
        if (Node* found = find_below(*child, names)) return found;
    }
    return nullptr;
}

bool lies_in(const Node* node, const Node& above) {
    while (node && node != &above) node = node->parent();
    return node != nullptr;
}

/// From what is drawn on top downwards, as a touch goes: until somebody keeps it, or the target has it.
struct Finger {
    Vec2 world;
    const Node& target;
    const Node* passed_over;
    const Node* got = nullptr;  // of the target

    /// True as soon as it goes no further.
    bool touch(Node& node, Vec2 point) {
        if (!node.visible() || &node == passed_over) return false;
        const Affine& out = node.transform();
        const Vec2 inside = out.inverse()(point);
        if (out.a * out.d != out.b * out.c && !node.children().empty() && node.shows(inside)) {
            for (const auto& child : node.children() | std::views::reverse) {
                if (touch(*child, inside)) return true;
            }
        }
        const auto* widget = dynamic_cast<const Widget*>(&node);
        if (!widget || !widget->touch_enabled() || !widget->hit(world)) return false;
        if (lies_in(&node, target)) got = &node;
        return got || widget->swallows();
    }
};

}  // namespace

Node* find_on_screen(std::string_view path) {
    const std::vector<std::string_view> names = string_split(path, '/');
    DORoruSCN* scene = get_dororu_scene();
    if (names.empty() || !scene) return nullptr;
    for (const Layer layer : {Layer::Tip, Layer::Top, Layer::Main}) {
        for (const auto& view : scene->layer(layer).children() | std::views::reverse) {
            if (Node* found = find_below(*view, names)) return found;
        }
    }
    return nullptr;
}

Vec2 middle_of(const Node& target) { return target.to_world({target.size().w / 2, target.size().h / 2}); }

Rect box_on_screen(const Node& target) {
    const Affine out = target.to_world();
    const Size size = target.size();
    const Vec2 corners[] = {out({0, 0}), out({size.w, 0}), out({0, size.h}), out({size.w, size.h})};
    const auto [left, right] = std::ranges::minmax(corners | std::views::transform(&Vec2::x));
    const auto [low, high] = std::ranges::minmax(corners | std::views::transform(&Vec2::y));
    return {left, low, right - left, high - low};
}

bool is_in_the_dark(const Node& target) {
    for (const Node* node = &target; node; node = node->parent()) {
        if (const auto* tab = dynamic_cast<const TabScene*>(node); tab && tab->is_veiled()) return true;
    }
    return false;
}

bool can_be_touched(const Node& target) {
    DORoruSCN* scene = get_dororu_scene();
    if (!scene || !target.running() || !target.shown() || is_in_the_dark(target)) return false;
    if (const auto* button = dynamic_cast<const Button*>(&target); button && button->dimmed()) return false;
    return touched_at(target, middle_of(target)) != nullptr;
}

const Node* touched_at(const Node& target, Vec2 world) {
    DORoruSCN* scene = get_dororu_scene();
    if (!scene || !Rect{0, 0, screen().frame.w, screen().frame.h}.contains(world)) return nullptr;
    Finger finger{world, target, &scene->layer(Layer::Guide)};
    finger.touch(*scene, world);
    return finger.got;
}

bool is_partly_covered(const Node& target) {
    const Rect box = box_on_screen(target);
    for (const float across : {0.1f, 0.5f, 0.9f}) {
        for (const float up : {0.1f, 0.5f, 0.9f}) {
            if (!touched_at(target, {box.x + across * box.w, box.y + up * box.h})) return true;
        }
    }
    return false;
}

void bring_into_sight(const Node& target) {
    for (Node* above = target.parent(); above; above = above->parent()) {
        auto* view = dynamic_cast<ScrollView*>(above);
        if (!view) continue;
        const Vec2 at = view->from_world(middle_of(target));
        const Size room = view->size();
        if (Rect{4, 4, room.w - 8, room.h - 8}.contains(at)) continue;
        view->scroll_to(view->offset() + Vec2{at.x - room.w / 2, room.h / 2 - at.y}, 0);
    }
}
