#pragma once

#include "engine/node.h"

inline constexpr int kEditorZ = 8000;  // above all that stands on the field, below whoever is held

/// The ground of a placement and all that stands on it. The editor covers a part of it, but not who is held.
class PlacementField final : public Node {
public:
    /// While this is over the editor, it shows what the field has above `kEditorZ`.
    Owned<Node> make_upper_part();

    void draw_children(Canvas& canvas) override;
    void draw_part(Canvas& canvas, bool upper);

private:
    Weak<Node> upper_;
};
