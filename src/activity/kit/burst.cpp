#include "activity/kit/burst.h"

#include "app/skeleton_node.h"

void burst_over(Node& node, float scale, float above) {
    QvAtlND& burst = node.add(create_skeleton_node(true, "atlres/uiskle/tubiao_bao"), 200);
    burst.set_position({node.size().w / 2, node.size().h / 2 + above});
    burst.set_scale(scale);
    burst.setAnimation(0, "tubiao_bao", false);
}
