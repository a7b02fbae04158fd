#include "activity/kit/hero_model.h"

#include "common/kit/table_nodes.h"
#include "engine/skeleton.h"
#include "tables/display_res.h"

void onHeroAnimation(Node& stage, int32_t look, float scale) {
    constexpr auto kName = "HeroModule";
    Node* before = stage.child(kName);
    if (before && before->extra_tag() == look) return;  // he needn't start anew at every refresh
    if (before) before->remove();
    const JXRWuCsv* row = look > 0 ? get_rwu_cfg(look) : nullptr;
    Owned<Skeleton> model = row ? create_view_anima(*row) : nullptr;
    if (!model) return;
    model->set_name(kName);
    model->set_extra_tag(look);
    model->set_scale(model->scale() * scale);
    model->set_position(Vec2{stage.size().w / 2, 0} + view_offset(*row));
    stage.add(std::move(model), 1);
}
