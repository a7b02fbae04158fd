#pragma once

#include "engine/widget.h"

/// A piece of the screen that holds others; on its own it is nothing, or a plain colour. Layouts are panels.
class Panel : public Widget {
public:
    explicit Panel(Size size = {}) { set_size(size); }
    void set_color(Color color) override;  // from now on it is seen
    void draw(Canvas& canvas) override;

private:
    bool filled_ = false;
};
