#include "battle/placement/editor.h"

#include "battle/course/unit_grid.h"
#include "battle/placement/placed_team.h"
#include "battle/placement/roster.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/cells/tab_bar.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/progress.h"
#include "player/bag_hero.h"
#include "tables/unit.h"

struct PlacementEditorLayout {
    static constexpr auto kLayout = "placement/BatPvPTeam";
    Node *panel, *empty, *arrow;
    TabBar* tabs;
    HeroGrid* list;
    RaceBar* races;
    Label* name;
    Button* look;
    void bind(Binder& b) {
        b("base", panel)("tabs", tabs)("list", list)("race", races)("title/name", name)("empty", empty);
        b("btnUp", look)("JtImg", arrow);
    }
};

namespace {

/// What is left of a hero's life, where the caller keeps wounds.
void show_life_on(Cell& cell, std::optional<double> share) {
    auto* bar = dynamic_cast<Progress*>(cell.child("life"));
    if (!bar && !share) return;
    if (!bar) {
        bar = &cell.add(make_node<Progress>(), 500);
        bar->set_name("life");
        bar->set_picture("battle/life_own.png");
        bar->set_size({cell.size().w * 0.8f, 14});
        bar->set_anchor({0.5f, 0.5f});
        bar->set_position({cell.size().w / 2, 2});
    }
    bar->set_visible(share.has_value());
    bar->set_percent(static_cast<float>(100 * share.value_or(1)));
}

}  // namespace

TeamPvPEditor::TeamPvPEditor(PlacedTeam& team, const PlacementRoster& roster, float middle)
    : team_(&team), roster_(roster), ui_(std::make_unique<PlacementEditorLayout>(load<PlacementEditorLayout>())) {
    constexpr float kAboveMiddle = 56, kBelowTop = 16;
    set_name("EditTeam");
    set_anchor({});
    ui_->panel->set_size({ui_->panel->size().w, size().h - get_ios_top() - kBelowTop - middle - kAboveMiddle});
    ui_->panel->set_anchor({0.5f, 0});
    rest_ = {size().w / 2, middle + kAboveMiddle};
    ui_->panel->set_position({rest_.x, size().h + 70});
    ui_->look->set_position({size().w / 2, middle});
    ui_->look->set_visible(roster.battle().mbVieawT);
    ui_->look->on_click([this] { move_up_down(!up_); });

    read_team();
    add_tabs();
    dress_list();
    init_editor_units(OBJT_HERO);
    listen(EVN_CHANGE_PKPAGE, [this](int32_t kind) {
        if (ui_->tabs->tab(kind)) init_editor_units(kind);
    });
    move_up_down(false);
}
TeamPvPEditor::~TeamPvPEditor() = default;

void TeamPvPEditor::add_tabs() {
    std::vector<TabBar::Tab> tabs;
    for (const int32_t kind : {OBJT_BUILD, OBJT_YJUN, OBJT_LEAD, OBJT_HERO})
        tabs.push_back({kind, get_team_name(kind)});
    ui_->tabs->set_tabs(tabs, OBJT_HERO, [this](int kind) { init_editor_units(kind); });
    for (const TabBar::Tab& tab : tabs) ui_->tabs->tab(tab.tag)->set_visible(roster_.is_unit_active(tab.tag));
}

void TeamPvPEditor::dress_list() {
    HeroGrid& list = *ui_->list;
    list.find_by([this](int64_t unit) { return roster_.find_unit(unit); });
    list.follow(*ui_->races, [this](int32_t race) {
        if (kind_ == OBJT_HERO && std::exchange(hero_race_, race) != race) hero_order_.clear();
        list_units();
    });
    edit_with(
        list, [this](const QvBagHERO& unit) { return joining_of(placed_, unit); },
        [this](int64_t unit) {
            if (roster_.get_per_hp(unit).value_or(1) <= 0) return show_pop_tips("这位英雄已经倒下，无法上阵");
            if (team_) team_->apply_hero_change(unit);
            read_team();
        });
    list.dress_by([this](Cell& cell, int64_t id) {
        if (Node* where = cell.find("where")) where->set_visible(false);  // it speaks of the main stage's line-up
        const std::optional<double> life = roster_.get_per_hp(id);
        show_life_on(cell, life);
        cell.set_grey(life.value_or(1) <= 0);
        const QvBagHERO* unit = roster_.find_unit(id);
        if (auto* hero = dynamic_cast<HeroNode*>(&cell); hero && unit && kind_ == OBJT_HERO)
            hero->showTempLv(unit->get_base_level() + roster_.battle().mLvMoreH);
    });
}

void TeamPvPEditor::read_team() {
    if (team_) team_->write_to(placed_);
}

void TeamPvPEditor::init_editor_units(int32_t kind) {
    if (std::exchange(kind_, kind) == kind) return;
    ui_->tabs->choose(kind);
    ui_->name->set_text(get_team_name(kind));
    for (int32_t race = 1; race <= 6; ++race) ui_->races->set_open(race, kind == OBJT_HERO);
    ui_->races->choose(kind == OBJT_HERO ? hero_race_ : 0);
    list_units();
    if (!ui_->list->seen().empty()) ui_->list->jump_to(ui_->list->seen().front());
}

void TeamPvPEditor::list_units() {
    const auto in_order = [this] {
        return in_editor_order(roster_.get_editor_units(kind_),
                               [this](const QvBagHERO& unit) { return joining_of(placed_, unit); });
    };
    if (kind_ == OBJT_HERO && hero_order_.empty()) hero_order_ = in_order();
    ui_->list->show(kind_ == OBJT_HERO ? hero_order_ : in_order());
    ui_->empty->set_visible(ui_->list->seen().empty());
}

void TeamPvPEditor::move_up_down(bool up, std::function<void()> arrived) {
    up_ = up;
    lock_world_touch();
    ui_->look->set_touch_enabled(false);
    ui_->arrow->set_rotation(up ? 90 : -90);
    ui_->panel->stop_actions();
    ui_->panel->run(sequence({ease_sine_out(move_to(0.3, up ? Vec2{rest_.x, size().h + 70} : rest_)),
                              call([this, arrived = std::move(arrived)] {
                                  EndWaitLock();
                                  ui_->look->set_touch_enabled(true);
                                  if (arrived) arrived();
                              })}));
}

void TeamPvPEditor::move_out_team_editor() {
    ui_->look->set_visible(false);
    move_up_down(true, [this] { remove(); });
}
