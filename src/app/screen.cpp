#include "app/screen.h"

#include <algorithm>
#include <cmath>

#include "base/owner.h"
#include "device/platform.h"
#include "engine/node.h"
#include "tables/screen_height.h"

namespace {

/// By how much a node has to grow in each direction to have this size.
Vec2 growth(const Node& node, Size size) {
    const auto [w, h] = node.size();
    return w > 0 && h > 0 ? Vec2{size.w / w, size.h / h} : node.scale();
}

}  // namespace

Screen Screen::fit(Size frame) {
    const float scale = std::min(frame.w / kDesignSize.w, frame.h / kDesignSize.h);
    const auto margin = [scale](float whole, float design) {
        const float used = std::floor(design * scale + 0.5f);
        return std::floor(std::abs(whole - used) / scale + 0.5f);
    };
    return {frame, scale, margin(frame.w, kDesignSize.w), margin(frame.h, kDesignSize.h)};
}

const Screen& screen() { return app().get<Screen>(); }
void set_screen(const Screen& screen) {
    app().get<Screen>() = screen;
    set_usable_height(screen.whole().h);
}

float get_ios_top() { return is_platform_ios() ? 80 : 0; }

Size GetRealContentSize(const Node& node) {
    return {std::floor(node.size().w * node.scale().x + 0.5f), std::floor(node.size().h * node.scale().y + 0.5f)};
}

void NtfScaleNode(Node& node, Size size) { node.set_scale(growth(node, size)); }

void NtfScaleNodeMin(Node& node, Size size) {
    const auto [x, y] = growth(node, size);
    node.set_scale(std::min(x, y));
}

void NtfScaleNodeMax(Node& node, Size size) {
    const auto [x, y] = growth(node, size);
    node.set_scale(std::max(x, y));
}

void NtfScaleDFMin(Node& node) { node.set_scale(screen().scale); }

void NtfCenterNode(Node& node, const Node& parent) {
    const Rect box = node.bounding_box();
    node.set_position(node.position() +
                      Vec2{(parent.size().w - box.w) / 2 - box.x, (parent.size().h - box.h) / 2 - box.y});
}
