#include "common/head_cell.h"
#include "common/hero_cell.h"
#include "common/item_cell.h"
#include "common/skill_icon.h"
#include "common/tab_bar.h"
#include "engine/layout.h"

/// Cells are widgets of layouts in every program that uses them.
bool add_cell_kinds() {
    add_widget_kind("item_cell", {}, [](const Json&) { return make_node<ItemNode>(); });
    add_widget_kind("hero_cell", {}, [](const Json&) { return make_node<HeroNode>(); });
    add_widget_kind("player_icon", {}, [](const Json&) { return make_node<PlayerIconNode>(); });
    add_widget_kind("skill_icon", {}, [](const Json&) { return make_node<SkillIcon>(); });
    add_widget_kind("tabs", {}, [](const Json&) { return make_node<TabBar>(); });
    return true;
}
