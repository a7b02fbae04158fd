#pragma once

#include "engine/picture.h"
#include "engine/widget.h"

/// Shows its children only within its box, or only where a picture has something: round portraits, torn edges.
class ClipNode : public Widget {
public:
    explicit ClipNode(Size size = {}) { set_size(size); }
    explicit ClipNode(const std::string& stencil) : stencil_(find_picture(stencil)) { set_size(stencil_.size); }

    void draw_children(Canvas& canvas) override;
    bool shows(Vec2 point) const override { return Rect{0, 0, size().w, size().h}.contains(point); }

private:
    Picture stencil_;
};
