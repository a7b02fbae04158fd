#include "engine/panel.h"

#include "engine/canvas.h"

void Panel::set_color(Color color) {
    filled_ = true;
    Node::set_color(color);
}

void Panel::draw(Canvas& canvas) {
    if (filled_) canvas.fill({0, 0, size().w, size().h}, color());
}
