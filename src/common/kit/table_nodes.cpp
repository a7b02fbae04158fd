#include "common/kit/table_nodes.h"

#include "app/effects.h"
#include "base/cells.h"
#include "base/log.h"
#include "tables/battle_scene.h"
#include "tables/display_res.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/unit.h"

namespace {

Owned<Skeleton> looping(const SkeletonName& name) {
    return name ? CreateSkeletonAnimation(name.path, name.animation, true) : nullptr;
}

Owned<Skeleton> rainbow(const SkeletonName& name) {
    Owned<Skeleton> node = looping(name);
    if (node) node->set_name(kRainbowNode);
    return node;
}

}  // namespace

Owned<Image> create_shadow_img(const JXRWuCsv& look) {
    const std::string picture = look.get_shadow_frame();
    if (picture.empty()) return nullptr;
    Owned<Image> shadow = NtfCreateSprite(picture);
    shadow->set_name(SHADOW_NODE);
    return shadow;
}

Owned<Skeleton> create_view_anima(const JXRWuCsv& look) {
    const SkeletonName name = look.get_view_anima();
    Owned<Skeleton> figure = looping(name);
    if (name && !figure) log_line("create_view_anima", {{"lostView", look.mIcntx[0]}, {"Anima", name.animation}});
    if (figure) figure->set_scale(static_cast<float>(look.mIcntxSz));
    return figure;
}

Vec2 view_offset(const JXRWuCsv& look) {
    return {static_cast<float>(number_at(look.mIcntxXY, 0)), static_cast<float>(number_at(look.mIcntxXY, 1))};
}

Owned<Skeleton> get_light_effect_node(const JXUnitDT& leader, int32_t aura_level) {
    return looping(leader.get_light_effect(aura_level));
}

Owned<Skeleton> create_scn_effect(const ScnBatCsv& scene) {
    Owned<Skeleton> effect = looping(scene.mScnEff);
    if (effect) effect->set_position({static_cast<float>(scene.mEffPos.x), static_cast<float>(scene.mEffPos.y)});
    return effect;
}

Owned<Skeleton> create_cai_bankuang(const HeroGrade& grade) { return rainbow(grade.get_cai_bankuang()); }
Owned<Skeleton> create_cai_quantu(const HeroGrade& grade) { return rainbow(grade.get_cai_quantu()); }
Owned<Skeleton> create_cai_fangkuang(const HeroGrade& grade) { return rainbow(grade.get_cai_fangkuang()); }
Owned<Skeleton> create_cai_fangkuang(const JXItemCsv& item) {
    return rainbow({std::string(item.get_cai_fangkuang()), "animation"});
}

Owned<ClipNode> create_half_YX_clip_node() { return make_node<ClipNode>("A01Com/half_YX_clip.png"); }
Owned<ClipNode> create_171_173_clip_node() { return make_node<ClipNode>("A01Com/GR_TXk02.png"); }
Owned<ClipNode> create_142_142_clip_node() { return make_node<ClipNode>("A01Com/Z_touxiangQ02.png"); }

Owned<ClipNode> create_clip2_half_YX() {
    const std::string mask = "A01Com/half_YX_clip2.png";
    Owned<ClipNode> clip = make_node<ClipNode>(mask);
    Image& ground = clip->add(NtfCreateSprite(mask));
    ground.set_name("IcnNd");
    ground.set_anchor({0, 0});
    return clip;
}
