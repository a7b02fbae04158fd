#include "engine/clip_node.h"

#include "engine/canvas.h"

void ClipNode::draw_children(Canvas& canvas) {
    const Rect box{0, 0, size().w, size().h};
    if (!canvas.sees(box)) return;
    if (stencil_) {
        canvas.clip(stencil_, box);
    } else {
        canvas.clip(box);
    }
    Widget::draw_children(canvas);
    canvas.unclip();
}
