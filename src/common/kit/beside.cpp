#include "common/kit/beside.h"

#include <algorithm>

#include "app/root_node.h"
#include "app/screen.h"
#include "engine/action.h"
#include "engine/touch_catcher.h"

namespace {

constexpr float kGap = 8, kEdge = 14;  // from what was touched, and from the screen's edges

/// Boxes lie above the layer of bubbles, so what is touched there opens its panel there.
Layer layer_of(const Node& node) {
    const Node& boxes = get_dororu_scene()->layer(Layer::Message);
    for (const Node* above = &node; above; above = above->parent()) {
        if (above == &boxes) return Layer::Message;
    }
    return Layer::Bubble;
}

}  // namespace

Vec2 place_beside(const Node& node, Size panel, Side side, const Node& layer) {
    const auto [width, height] = screen().whole();
    const Rect space{kEdge - screen().dw / 2, kEdge - screen().dh / 2, width - 2 * kEdge, height - 2 * kEdge};
    const Vec2 low = layer.from_world(node.to_world({0, 0}));
    const Vec2 high = layer.from_world(node.to_world({node.size().w, node.size().h}));
    const float below = low.y - kGap - panel.h, above = high.y + kGap;
    const bool fits_below = below >= space.y, fits_above = above + panel.h <= space.y + space.h;
    const bool under = side == Side::Below ? fits_below || !fits_above : fits_below && !fits_above;
    const float left = side == Side::Below ? low.x : (low.x + high.x - panel.w) / 2;
    return {std::clamp(left, space.x, std::max(space.x, space.x + space.w - panel.w)),
            std::clamp(under ? below : above, space.y, std::max(space.y, space.y + space.h - panel.h))};
}

Node* show_beside(const Node& node, Owned<Widget> panel, Side side, bool swallow) {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return nullptr;
    const Layer layer = layer_of(node);
    auto holder = make_node<Widget>();
    Widget& shown = *holder;
    holder->set_name(panel->name());
    holder->set_size(panel->size());
    holder->set_position(place_beside(node, panel->size(), side, root->layer(layer)));

    const auto then = swallow ? TouchCatcher::Then::Swallow : TouchCatcher::Then::PassOn;
    holder->add(make_node<TouchCatcher>(then)).on_click([&shown] { shown.remove(); });
    panel->set_touch_enabled(true);  // a touch on it closes nothing
    panel->set_anchor({0.5f, 0.5f});
    panel->set_position({panel->size().w / 2, panel->size().h / 2});
    panel->run(sequence({scale_to(0, 0.9f), ease_back_out(scale_to(0.15, 1.f))}));
    holder->add(std::move(panel));
    return &root->show(layer, std::move(holder), {.place = Place::Own});
}
