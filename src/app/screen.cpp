#include "app/screen.h"

#include <algorithm>
#include <cmath>

#include "base/owner.h"
#include "engine/node.h"
#include "tables/screen_height.h"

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

void NtfScaleNode(Node& node, Size size) { node.set_scale(Vec2{size.w / node.size().w, size.h / node.size().h}); }
void NtfScaleNodeMin(Node& node, Size size) {
    node.set_scale(std::min(size.w / node.size().w, size.h / node.size().h));
}
void NtfScaleNodeMax(Node& node, Size size) {
    node.set_scale(std::max(size.w / node.size().w, size.h / node.size().h));
}
