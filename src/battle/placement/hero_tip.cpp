#include "battle/placement/hero_tip.h"

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/rich_text.h"
#include "player/bag_hero.h"
#include "tables/unit.h"

namespace {

struct HeroTipLayout {
    static constexpr auto kLayout = "placement/BatHeroInf";
    Label *name, *reach, *job;
    Node* area;
    void bind(Binder& b) { b("top/title", name)("tip1/txt", reach)("tip2/txt", job)("inf", area); }
};

}  // namespace

Owned<Node> create_hero_tips(const QvBagHERO& hero) {
    Bound<HeroTipLayout> card = load_bound<HeroTipLayout>();
    card.node->set_name("PropNd");
    card.node->set_anchor({});
    const JXUnitDT* row = hero.get_hero_cfg();
    if (!row) return std::move(card.node);
    card->name->set_text(row->get_unit_name());
    card->reach->set_text(row->get_near_far_text());
    card->job->set_text(row->get_job_text());

    const SkillCsv* skill = row->get_pvp_skl1_cfg(std::max(hero.get_base_level(), 1));
    RichText& text = card->area->add(make_node<RichText>(), 10);
    text.set_wrap(card->area->size().w);
    make_rich_text(text, skill ? skill->get_skill_desc() : row->get_unit_desc_ex(), 26, Color::hex(0xe8d0a8));
    if (const float lacks = text.size().h - card->area->size().h; lacks >= 0)
        card.node->set_size({card.node->size().w, card.node->size().h + lacks + 20});
    text.set_anchor({0.5f, 0.5f});
    text.set_position({card->area->size().w / 2, card->area->size().h / 2});
    return std::move(card.node);
}
