#include "hero/altar/parts.h"

#include "app/colours.h"
#include "common/cells/arrange.h"
#include "common/cells/item_cell.h"
#include "common/kit/table_nodes.h"
#include "engine/action.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

namespace {

/// In its colour. Royal heroes have grades of their own.
const HeroGrade* show_grade_name(Label& label, const HeroDT& hero) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    const HeroGrade* grade = get_grade_of(hero.mColor, unit ? unit->get_unit_grade_type() : GRADE_ORDINARY);
    label.set_text(grade ? grade->mGradeName : "");
    if (grade) label.set_color(c3b_parse(get_grade_name_color(grade->mGradeColor)));
    return grade;
}

}  // namespace

void GradedCell::show(const HeroDT& hero, HeroLevelKind level) {
    cell->updateView(hero, level);
    show_grade_name(*grade, hero);
}

void AltarStage::show(const HeroDT& hero) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    const HeroGrade* grade = show_grade_name(*ui_.grade, hero);
    if (!unit || !grade) return;
    ui_.badge->set_picture(grade->get_opacity_tag());
    ui_.title->set_text(unit->get_unit_title());
    ui_.name->set_text(unit->get_unit_name());
    for (size_t i = 0; i < ui_.stars.size(); ++i) ui_.stars[i]->set_visible(static_cast<int32_t>(i) < grade->mHeroStar);
    if (std::exchange(unit_, hero.mCfgID) == hero.mCfgID) return;

    if (figure_) std::exchange(figure_, nullptr)->remove();
    const JXRWuCsv* looks = unit->get_unit_res();
    if (auto figure = looks ? create_view_anima(*looks) : nullptr) {
        figure_ = &ui_.feet->add(std::move(figure));
        figure_->set_position({});
        figure_->set_scale(figure_->scale() * 0.7f);
    }
}

void showItems(Node& panel, const std::vector<ItemDT>& things) {
    constexpr size_t kInRow = 5;
    panel.remove_children();
    if (things.empty()) return;
    std::vector<Owned<Cell>> cells;
    for (const ItemDT& thing : things) cells.push_back(create_click_node_item(thing));
    const Size slot = things.size() > kInRow ? Size{130, 130} : get_item_node_size();
    put_into(panel, make_cell_grid(std::move(cells), slot, 16));
}

void show_given_heroes(Node& row, const HeroIds& heroes, Size cell) {
    row.remove_children();
    for (const int64_t id : heroes) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
        if (!hero) continue;
        auto card = create_empty_node_hero();
        card->addLabelTip();
        card->updateView(hero->shown());
        card->set_size(cell);
        row.add(std::move(card));
    }
}

std::string material_name(AConfig::Kind kind, int32_t grade) {
    static constexpr std::array kKindNames{"同名", "同族", "任意"};
    const HeroGrade* row = get_grade_of(grade);
    return kKindNames[static_cast<size_t>(kind) - 1] + (row ? "·" + row->mGradeName : "");
}

void pulse(Node& plus) { plus.run(repeat_forever(sequence({scale_to(1, 1.5f), ease_sine_out(scale_to(1, 1))}))); }
