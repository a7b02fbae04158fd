#include "battle/wall/team_editor.h"

#include <algorithm>

#include "base/format.h"
#include "battle/course/unit_grid.h"
#include "battle/wall/manager.h"
#include "common/cells/hero_grid.h"
#include "common/guide/guide.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "engine/action.h"
#include "engine/label.h"
#include "player/battle_bag.h"

namespace {

constexpr double kEditorSlides = 0.3;  // seconds
constexpr double kHurry = 0.45;        // between the touches of somebody who taps a hero again and again

/// The guide's lessons in putting a hero onto the wall: at one step he wants the editor open, at the next he points at
/// the hero.
struct Lesson {
    int opens, picks;
    int32_t hero;
};
constexpr Lesson kLessons[] = {{GUIDE_STEP004, GUIDE_STEP005, GUIDE5_HERO_ID},
                               {GUIDE_STEP047, GUIDE_STEP048, GUIDE48_HERO_ID},
                               {GUIDE_STEP088, GUIDE_STEP089, GUIDE89_HERO_ID}};

const Lesson* lesson_at(int Lesson::*step) {
    const auto found = std::ranges::find_if(
        kLessons, [step](const Lesson& lesson) { return get_guide_instance().is_guide_step(lesson.*step); });
    return found == std::end(kLessons) ? nullptr : found;
}

}  // namespace

void QvTeamEditor::Layout::bind(Binder& b) {
    b("QvChange", panel)("title/name", name)("count", count)("race", races)("list", list)("empty", empty);
}

QvTeamEditor::QvTeamEditor(QvBatMgr& manager, int32_t unit_kind, int32_t slot)
    : mBatMgr(manager), ui_(load<Layout>()), mKind(unit_kind), mSelSlot(slot), hurry_(kEditorSlides + kHurry) {
    set_name("TeamChange");
    lock_world_touch();
    for (int32_t race = 1; race <= 6; ++race) ui_.races->set_open(race, !manager.is_race_limit(race));
    ui_.list->follow(*ui_.races, [this](int32_t) { list_units(); });
    edit_with(
        *ui_.list, [this](const QvBagHERO& unit) { return joining_of(mBatMgr.get_my_team(), unit); },
        [this](int64_t unit) { apply_hero_change(unit); });
    init_editor_units();
    listen(EVN_REF_TEAM, [this](TeamMemberType) { list_units(); });

    rest_ = ui_.panel->position() - Vec2{0, get_ios_top()};
    ui_.panel->set_position(out_of_sight());
    ui_.panel->run(sequence({ease_sine_out(move_to(kEditorSlides, rest_)), call([this] { dispatch_guide_event(); })}));
}

Vec2 QvTeamEditor::out_of_sight() const { return rest_ + Vec2{0, ui_.panel->size().h + 250}; }

// The list ------------------------------------------------------------------------------------------------------------

void QvTeamEditor::init_editor_units() {
    ui_.name->set_text(get_team_name(mKind));
    ui_.races->choose(0);
    list_units();
}

void QvTeamEditor::list_units() {
    std::vector<QvBagHERO*> units = get_battle_bag().get_units_by_kind(mKind);
    std::erase_if(units, [this](const QvBagHERO* unit) { return mBatMgr.is_unit_limit(*unit); });
    const QvBatTeam& team = mBatMgr.get_my_team();
    ui_.list->show(in_editor_order(std::move(units), [&](const QvBagHERO& unit) { return joining_of(team, unit); }));
    ui_.empty->set_visible(ui_.list->seen().empty());
    ref_hero_list();
}

void QvTeamEditor::ref_hero_list() {
    const QvBatTeam& team = mBatMgr.get_my_team();
    const TeamMemberType group = get_team_member_type(mKind);
    const TeamGroup* members = team.get_team_members(group);
    const auto placed = members ? std::ranges::count_if(*members, [](auto& one) { return !one.second.is_empty(); }) : 0;
    ui_.count->set_text(format_text("%d/%d", {placed, team.get_limit_count(group)}));
    ui_.list->refresh();
}

// Changes -------------------------------------------------------------------------------------------------------------

void QvTeamEditor::change_team_editor(int32_t unit_kind, int64_t unit, int32_t slot) {
    if (closing_) return;
    mSelSlot = slot;
    if (std::exchange(mKind, unit_kind) == unit_kind) {
        if (hurry_ <= 0) return apply_hero_change(unit);
        hurry_ = kHurry;
        return;
    }
    init_editor_units();
    mBatMgr.show_change_mask(get_team_member_type(mKind));
}

void QvTeamEditor::apply_hero_change(int64_t id) {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(id);
    const TeamMemberType group = get_team_member_type(mKind);
    if (!unit || closing_) return;
    if (group == TEAM_TYPE_NONE) return say_team_broken();
    const QvBatTeam& team = mBatMgr.get_my_team();
    if (team.has_team_member(group, id)) {
        take_out(id);
    } else if (team.is_member_full(group)) {
        return say_team_full();
    } else if (!team.has_same_unit(group, unit->get_cfg_id())) {
        put_in(id);
    }
    if (team.get_team_kind() == BAT_KND_MAIN) get_battle_bag().update_hero_used();
    mBatMgr.ref_team_atr();
    ref_hero_list();
    events().raise(EVN_SHOW_JUMP);
}

void QvTeamEditor::take_out(int64_t unit) {
    mbChange = true;
    mBatMgr.get_my_team().remove_from_team(get_team_member_type(mKind), unit);
    mBatMgr.remove_battle_member(unit);
    send_to_server();
}

void QvTeamEditor::put_in(int64_t unit) {
    mbChange = true;
    const TeamMemberType group = get_team_member_type(mKind);
    const int32_t slot = mBatMgr.get_my_team().add_team_member(group, mSelSlot, unit);
    mBatMgr.ref_battle_member(group, get_guide_instance().is_guide_step(GUIDE_STEP047) ? step_slot1 : slot, unit);
    if (lesson_at(&Lesson::picks)) exit_unit_change(true);
}

void QvTeamEditor::send_to_server() {
    QvBatTeam& team = mBatMgr.get_my_team();
    if (!team.is_delay_send_team() && std::exchange(mbChange, false)) team.send_team_to_server();
}

// Coming and going ----------------------------------------------------------------------------------------------------

/// When the panel has arrived. In a lesson only the guide's hero can be touched.
void QvTeamEditor::dispatch_guide_event() {
    const Lesson* lesson = lesson_at(&Lesson::opens);
    const auto& listed = ui_.list->seen();
    const auto wanted = std::ranges::find_if(listed, [lesson](int64_t id) {
        const QvBagHERO* unit = get_battle_bag().get_bag_hero(id);
        return lesson && unit && unit->get_cfg_id() == lesson->hero;
    });
    if (wanted == listed.end()) return EndWaitLock();
    const int64_t hero = *wanted;
    ui_.list->jump_to(hero);
    ui_.list->set_scrolling(false);
    ui_.list->on_hero([this, hero](int64_t touched) {
        if (touched == hero) apply_hero_change(hero);
    });
    for (const Lesson& each : kLessons) get_guide_instance().send_guide_event(each.picks, ui_.list->cell_of(hero));
}

void QvTeamEditor::exit_unit_change(bool animated) {
    if (!std::exchange(closing_, true)) {
        mBatMgr.fader_castle_life(true);
        dispatch_update_main_power();
        send_to_server();
    }
    if (!animated) return finish_close();
    ui_.panel->stop_actions();
    ui_.panel->run(sequence({move_to(kEditorSlides, out_of_sight()), call([this] { finish_close(); })}));
}

void QvTeamEditor::finish_close() {
    mBatMgr.show_change_mask(TEAM_TYPE_NONE);
    EndWaitLock();
    if (lesson_at(&Lesson::picks)) {
        get_guide_instance().send_guide_next_event(true);
        events().raise(EVN_FIND_SLOT_STEP);
        get_guide_instance().send_guide_event(GUIDE_STEP090);
    }
    remove();
}
