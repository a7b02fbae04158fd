#include "battle/wall/team_editor.h"

#include <algorithm>

#include "base/format.h"
#include "battle/course/unit_grid.h"
#include "battle/wall/editing.h"
#include "battle/wall/lessons.h"
#include "battle/wall/manager.h"
#include "battle/wall/strength.h"
#include "common/cells/hero_grid.h"
#include "common/hub/game_world.h"
#include "common/kit/locks.h"
#include "common/kit/names.h"
#include "engine/action.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/unit.h"

namespace {

constexpr double kEditorSlides = 0.3;  // seconds
constexpr double kHurry = 0.45;        // between the touches of somebody who taps a hero again and again

/// What a trial asks of everybody besides his race.
std::string limits_of(const CopyBatCsv* copy) {
    std::string jobs, grade;
    if (!copy) return "";
    for (const int32_t job : copy->mJobLmt) jobs += (jobs.empty() ? "" : "、") + get_job_name_with_id(job);
    if (!jobs.empty()) jobs = format_text("%s不能在这里上阵", {jobs});
    if (copy->mColorLmt > 1) grade = format_text("英雄品质至少为%s", {get_color_name_by_value(copy->mColorLmt)});
    return jobs + (jobs.empty() || grade.empty() ? "" : "，") + grade;
}

}  // namespace

void QvTeamEditor::Layout::bind(Binder& b) {
    b("QvChange", panel)("title/name", name)("count", count)("race", races)("list", list)("empty", empty)("txt_empty",
                                                                                                          nobody);
}

QvTeamEditor::QvTeamEditor(QvBatMgr& manager, int32_t unit_kind, int32_t slot)
    : mBatMgr(manager),
      ui_(load<Layout>()),
      mKind(unit_kind),
      mSelSlot(slot),
      hurry_(kEditorSlides + kHurry),
      nobody_(ui_.nobody->text()) {
    set_name("TeamChange");
    lock_world_touch();
    for (int32_t race = 1; race <= 6; ++race) ui_.races->set_open(race, !manager.is_race_limit(race));
    ui_.list->follow(*ui_.races, [this](int32_t) { list_units(); });
    edit_with(
        *ui_.list, [this](const QvBagHERO& unit) { return joining_of(mBatMgr.get_my_team(), unit); },
        [this](int64_t unit) { apply_hero_change(unit); });
    init_editor_units();
    listen(EVN_REF_TEAM, [this](TeamMemberType) { list_units(); });
    listen(HERO_NUM_UPDATE, [this] { list_units(); });

    rest_ = ui_.panel->position() - Vec2{0, get_ios_top()};
    ui_.panel->set_position(out_of_sight());
    ui_.panel->run(sequence({ease_sine_out(move_to(kEditorSlides, rest_)), call(EndWaitLock)}));
}

Vec2 QvTeamEditor::out_of_sight() const { return rest_ + Vec2{0, ui_.panel->size().h + 250}; }

// The list ------------------------------------------------------------------------------------------------------------

/// The cells have no room for a hero's name: he is introduced as he joins.
void QvTeamEditor::show_title(const JXUnitDT* joined) {
    ui_.name->set_text(joined && mKind == OBJT_HERO
                           ? joined->get_unit_name() + " · " + get_job_name_with_id(joined->mUnitJob)
                           : get_team_name(mKind));
}

void QvTeamEditor::init_editor_units() {
    show_title(nullptr);
    ui_.races->choose(0);
    list_units();
}

void QvTeamEditor::list_units() {
    std::vector<const QvBagHERO*> units = get_battle_bag().get_units_by_kind(mKind);
    const auto kept_out = [this](const QvBagHERO* unit) {
        const int32_t race = ui_.races->race(), own = unit->get_unit_race();
        return (race == 0 || race == own) && !mBatMgr.is_race_limit(own) && mBatMgr.is_unit_limit(*unit);
    };
    const bool limited = std::ranges::any_of(units, kept_out);
    ui_.nobody->set_text(limited ? limits_of(mBatMgr.get_qv_main().get_copy_data()) : nobody_);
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

Node* QvTeamEditor::find_unit(int32_t unit) {
    const auto& listed = ui_.list->seen();
    const auto wanted = std::ranges::find_if(listed, [this, unit](int64_t id) {
        const QvBagHERO* hero = ui_.list->hero_of(id);  // none: he has gone on another device
        return hero && hero->get_cfg_id() == unit;
    });
    if (closing_ || wanted == listed.end()) return nullptr;
    if (!ui_.list->cell_of(*wanted)) ui_.list->jump_to(*wanted);
    return ui_.list->cell_of(*wanted);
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
    mBatMgr.editing().show_change_mask(get_team_member_type(mKind));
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
    show_title(team.has_team_member(group, id) ? unit->get_hero_cfg() : nullptr);
    mBatMgr.strength().update_castle_atr(true);
    ref_hero_list();
    events().raise(EVN_SHOW_JUMP);
}

void QvTeamEditor::take_out(int64_t unit) {
    mbChange = true;
    mBatMgr.change_my_team([&](QvBatTeam& team) { team.remove_from_team(get_team_member_type(mKind), unit); });
    mBatMgr.editing().remove_battle_member(unit);
    send_to_server();
}

void QvTeamEditor::put_in(int64_t unit) {
    mbChange = true;
    const TeamMemberType group = get_team_member_type(mKind);
    int32_t slot = 0;
    mBatMgr.change_my_team([&](QvBatTeam& team) { slot = team.add_team_member(group, mSelSlot, unit); });
    mBatMgr.editing().ref_battle_member(group, slot, unit);
    if (WallLesson::picking()) exit_unit_change(true);
}

void QvTeamEditor::send_to_server() {
    if (mBatMgr.get_my_team().is_delay_send_team() || !std::exchange(mbChange, false)) return;
    mBatMgr.change_my_team([](QvBatTeam& team) { team.send_team_to_server(); });
}

// Coming and going ----------------------------------------------------------------------------------------------------

void QvTeamEditor::exit_unit_change(bool animated) {
    if (!std::exchange(closing_, true)) {
        mBatMgr.strength().fader_castle_life(true);
        dispatch_update_main_power();
        send_to_server();
    }
    if (!animated) return finish_close();
    ui_.panel->stop_actions();
    ui_.panel->run(sequence({move_to(kEditorSlides, out_of_sight()), call([this] { finish_close(); })}));
}

void QvTeamEditor::finish_close() {
    mBatMgr.editing().show_change_mask(TEAM_TYPE_NONE);
    EndWaitLock();
    remove();
}
