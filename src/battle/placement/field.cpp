#include "battle/placement/field.h"

#include "engine/canvas.h"

namespace {

class UpperPart final : public Node {
public:
    explicit UpperPart(PlacementField& field) : field_(&field) {}

    void draw(Canvas& canvas) override {
        if (!field_) return;
        const Canvas::Look outer = canvas.look;
        canvas.look.transform = outer.transform * field_->transform();
        field_->draw_part(canvas, true);
        canvas.look = outer;
    }

private:
    Weak<PlacementField> field_;
};

}  // namespace

Owned<Node> PlacementField::make_upper_part() {
    Owned<Node> part = make_node<UpperPart>(*this);
    upper_ = part.get();
    return part;
}

void PlacementField::draw_children(Canvas& canvas) {
    if (upper_) {
        draw_part(canvas, false);
    } else {
        Node::draw_children(canvas);
    }
}

void PlacementField::draw_part(Canvas& canvas, bool upper) {
    for (const auto& child : children()) {
        if ((child->z() > kEditorZ) == upper) draw_child(*child, canvas);
    }
}
