#include "battle/wall/editing.h"

#include <algorithm>

#include "app/layers.h"
#include "app/shared_values.h"
#include "battle/course/unit_grid.h"
#include "battle/wall/edit_mask.h"
#include "battle/wall/lessons.h"
#include "battle/wall/manager.h"
#include "battle/wall/slots.h"
#include "battle/wall/strength.h"
#include "battle/wall/team_editor.h"
#include "engine/skeleton.h"
#include "player/bag_hero.h"

LineUpEditing::~LineUpEditing() {
    for (Node* node : std::initializer_list<Node*>{editor_.get(), mask_.get(), join_effect_.get()}) {
        if (node) node->remove();
    }
}

QvTeamEditor* LineUpEditing::editor() const { return editor_.get(); }

void LineUpEditing::create_unit_change(int32_t unit_kind, int64_t unit, int32_t slot) {
    if (WallLesson::dragging()) return;
    if (editor_) return editor_->change_team_editor(unit_kind, unit, slot);
    editor_ = add_to_main_center(make_node<QvTeamEditor>(manager_, unit_kind, slot));
    if (!editor_) return;
    // Whoever closes all windows takes the editor away without a word, and the mask must not stay behind.
    editor_->attach_exit_call([this] {
        if (mask_) mask_->after(0, [this] { after_editor(); });
    });
    show_change_mask(get_team_member_type(unit_kind));
    manager_.strength().fader_castle_life(false);
}

void LineUpEditing::after_editor() {
    manager_.strength().fader_castle_life(true);
    manager_.change_my_team([](QvBatTeam& team) { team.send_team_to_server(); });
    show_change_mask(TEAM_TYPE_NONE);
}

void LineUpEditing::remove_unit_change(bool animated) {
    if (editor_) editor_->exit_unit_change(animated);
}

void LineUpEditing::show_change_mask(TeamMemberType group) {
    const bool up = group != TEAM_TYPE_NONE;
    if (mask_) mask_->remove();
    if (up) mask_ = &manager_.get_qv_main().get_battle_ui().add(make_node<EditMask>(), MASK_Z_ORDER);
    if (up) mask_->set_name("changeMask");
    if (up && manager_.is_guaj_mode()) mask_->cover_hall([this] { remove_unit_change(true); });
    manager_.slots().lift(group);
    manager_.get_qv_main().on_edit_mask(up);
}

void LineUpEditing::ref_battle_member(TeamMemberType group, int32_t number, int64_t unit) {
    WallSlot* slot = manager_.slots().at(group, number);
    if (!slot) return;
    slot->init_obj_from(unit);
    if (!slot->show_enter_effect()) show_join_effect(slot->get_home_pos());
}

bool LineUpEditing::remove_battle_member(int64_t unit) {
    const auto slot = std::ranges::find(manager_.slots().all(), unit, &WallSlot::get_bag_id);
    if (slot == manager_.slots().all().end()) return false;
    (*slot)->init_obj_from(0);
    return true;
}

void LineUpEditing::swap_battle_member(TeamMemberType group, int32_t target, int32_t dragged) {
    manager_.change_my_team([&](QvBatTeam& team) {
        team.swap_members(group, target, dragged);
        team.send_team_to_server();
    });
    for (const int32_t number : {target, dragged}) {
        const QvBagHERO* unit = manager_.get_my_team().get_team_hero(number, group);
        manager_.slots().at(group, number)->init_obj_from(unit ? unit->get_db_id() : 0);
    }
    if (editor_) editor_->set_sel_slot(0);
}

void LineUpEditing::show_join_effect(Vec2 place) {
    if (join_effect_) join_effect_->remove();
    join_effect_ =
        &manager_.get_qv_main().get_battle_ui().add(make_skeleton("atlres/skleff/YX_xuanren01"), DRAG_Z_ORDER);
    join_effect_->set_name("JoinEffND");
    join_effect_->set_position(place);
    join_effect_->setAnimation(0, "play", false);
    join_effect_->remove_at_end();
}
