#include "hero/gear/pieces.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/effects.h"
#include "base/numbers.h"
#include "common/kit/fill_list.h"
#include "engine/list.h"
#include "engine/skeleton.h"
#include "player/battle_bag.h"
#include "tables/artifact.h"
#include "tables/attribute_show.h"
#include "tables/skill.h"

namespace {

struct GearPiecesLayout {
    static constexpr auto kLayout = "gear/pieces";
    void bind(Binder& b) { b.row<OfferRow>().row<AttributeStep>(); }
};

struct GearPieces {
    Bound<GearPiecesLayout> layout = load_bound<GearPiecesLayout>();
};

template <class Row>
Owned<RowNode<Row>> make_piece() {
    return make_row<Row>(*session().get<GearPieces>().layout.node);
}

}  // namespace

std::string power_of_thing(double power) { return get_num_show(std::ceil(power), {.comma = true, .digits = 5}); }

void OfferRow::bind(Binder& b) {
    b("Panel_87", cell)("wearer", wearer)("Label_name", name)("Label_hadEquip", worn)("stateIcon", compared);
    b("atkNum", power)("jobName", job)("lmtFor", limit)("power", power_line)("job", job_line)("limit", limit_line);
    b("Button_equip", buttons[0])("Button_replace", buttons[1])("Button_compose", buttons[2]);
}

void OfferRow::show(const GearOffer& offer) {
    cell->updateView(offer.thing);
    cell->isCanClick(true);
    show_item_name(*name, offer.name, cell->look().quality);
    power_line->set_visible(offer.power.has_value());
    power->set_text(power_of_thing(offer.power.value_or(0)));
    compared->set_visible(offer.compared.value_or(0) != 0);
    if (offer.compared.value_or(0) < 0) compared->set_picture("common/xiajiantou.png");
    job_line->set_visible(!offer.job.empty());
    job->set_text(offer.job);
    job->set_style(offer.job_fits ? "note" : "bad");
    job->set_font_size(26);
    limit_line->set_visible(!offer.limit.empty());
    limit->set_text(offer.limit);
    limit->set_style(offer.limit_fits ? "note" : "bad");
    limit->set_font_size(26);

    const QvBagHERO* hero = offer.wearer > 0 ? get_battle_bag().get_bag_hero(offer.wearer) : nullptr;
    worn->set_visible(hero != nullptr);
    wearer->UpdateByBagHero(hero);
    wearer->showLevel(false);

    for (size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->set_visible(i == static_cast<size_t>(offer.action));
        buttons[i]->set_dimmed(!offer.allowed());
        if (offer.take) buttons[i]->on_click(offer.take);
        buttons[i]->set_touch_enabled(offer.take != nullptr);
    }
}

void fill_offers(List& list, std::vector<GearOffer> offers) {
    constexpr size_t kAtOnce = 10;
    const size_t count = offers.size();
    while (std::cmp_less(list.count(), std::min(kAtOnce, count))) list.push(make_piece<OfferRow>());
    const auto show = [&list, offers = std::move(offers)](size_t place) {
        if (!list.row(static_cast<int>(place))) list.push(make_piece<OfferRow>());
        row_at<OfferRow>(list, place).show(offers[place]);
    };
    fill_list(list, count, show, 0.1);
}

AttributeStep& add_attribute_step(Node& column, int32_t property, std::string_view now, std::string_view next) {
    AttributeStep& row = column.add(make_piece<AttributeStep>()).row;
    row.ground->set_visible(column.children().size() % 2 == 1);
    row.name->set_text(get_attr_name(property) + "：");
    row.now->set_text(now);
    row.next->set_text(next);
    row.arrow->set_visible(!next.empty());
    return row;
}

void show_gem_attributes(Node& column, const QvBagDmD& now, const QvBagDmD* next) {
    const std::vector<TipAttribute> then = next ? next->get_base_attrs() : std::vector<TipAttribute>{};
    column.remove_children();
    for (const TipAttribute& attribute : now.get_base_attrs()) {
        const int32_t id = attribute.mPropID;
        const auto grown = std::ranges::find(then, id, &TipAttribute::mPropID);
        add_attribute_step(column, id, attribute_text(id, attribute.mAttVal, NUM_SHOW_TYPE8),
                           grown == then.end() ? "" : attribute_text(id, grown->mAttVal, NUM_SHOW_TYPE8));
    }
}

void fit_frame(Node& frame, const Node& shown) {
    constexpr float kAround = 150;
    frame.set_size({frame.size().w, shown.size().h + kAround});
}

void StarLine::show(int32_t lit, int32_t most) {
    int32_t number = 0;
    for (Image* star : stars) {
        star->set_visible(++number <= most);
        star->set_picture(number <= lit ? "icons/icnstar/xingxing.png" : "icons/icnstar/xingxin.png");
    }
}

std::string attribute_text(int32_t property, double value, int32_t number_style) {
    const AtrCsvConst* row = get_attr_of(property);
    const bool share = (row && row->isShowPer == 1) || (value > 0 && value < 1);
    return setPropValueShow(share, value, number_style, property);
}

int32_t get_artifact_skill(const ArtifactCsv& row) {
    return row.mSkillID.empty() ? 0 : get_trigger_skillId(row.mSkillID[0]);
}

void sparkle_on(Node& node) {
    Skeleton& burst = node.add(CreateSkeletonAnimation("atlres/uiskle/baodian", "play"), 200);
    burst.set_position({node.size().w / 2, node.size().h / 2});
    burst.remove_at_end();
}
