#include "base/json.h"
#include "common/cells/claim_button.h"
#include "common/cells/head_cell.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/cells/hero_half.h"
#include "common/cells/item_cell.h"
#include "common/cells/reward_row.h"
#include "common/cells/skill_icon.h"
#include "common/cells/tab_bar.h"
#include "engine/layout.h"

namespace {

int32_t number(const Json& field, int32_t otherwise = 0) { return static_cast<int32_t>(field.integer(otherwise)); }

// What a layout says is in a cell is there until code fills it: for things that never change, and to see how it looks.

Owned<Node> make_item_cell(const Json& fields) {
    auto cell = make_node<ItemNode>();
    if (const int32_t item = number(fields["item"])) {
        cell->updateView({.mCfgID = item, .mCount = fields["count"].integer()});
    }
    return cell;
}

Owned<Node> make_hero_cell(const Json& fields) {
    auto cell = make_node<HeroNode>();
    if (const int32_t hero = number(fields["hero"])) {
        cell->updateView({.mCfgID = hero, .mHeroLv = number(fields["level"], 1), .mColor = number(fields["grade"], 1)});
    }
    return cell;
}

Owned<Node> make_tabs(const Json& fields) {
    std::vector<TabBar::Tab> tabs;
    for (const Json& name : fields["names"].list()) tabs.push_back({static_cast<int>(tabs.size()) + 1, name.text()});
    auto bar = make_node<TabBar>();
    if (!tabs.empty()) bar->set_tabs(tabs, 1);
    return bar;
}

Owned<Node> make_reward_row(const Json& fields) {
    return make_node<RewardRow>(fields["align"].text() == "left" ? RewardRow::Align::Left : RewardRow::Align::Centre);
}

}  // namespace

/// Cells are widgets of layouts in every program that uses them.
bool add_cell_kinds() {
    add_widget_kind("claim_button", {}, [](const Json&) { return make_node<ClaimButton>(); });
    add_widget_kind("reward_row", {"align"}, make_reward_row);
    add_widget_kind("item_cell", {"item", "count"}, make_item_cell);
    add_widget_kind("hero_cell", {"hero", "grade", "level"}, make_hero_cell);
    add_widget_kind("hero_half", {}, [](const Json&) { return make_node<HeroHalf>(); });
    add_widget_kind("hero_grid", {"columns", "cards"}, [](const Json& fields) {
        return make_node<HeroGrid>(number(fields["columns"], 5), fields["cards"].flag());
    });
    add_widget_kind("race_bar", {}, [](const Json&) { return make_node<RaceBar>(); });
    add_widget_kind("player_icon", {}, [](const Json&) { return make_node<PlayerIconNode>(); });
    add_widget_kind("skill_icon", {}, [](const Json&) { return make_node<SkillIcon>(); });
    add_widget_kind("tabs", {"names"}, make_tabs);
    return true;
}
