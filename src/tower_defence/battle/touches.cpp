// What the player's finger does in the scene: on the map, from the leader's icon, and from those of the skills.

#include "battle/world/world.h"
#include "common/kit/toast.h"
#include "tower_defence/battle/hand_skills.h"
#include "tower_defence/battle/scene.h"

void QvTdBatScn::set_touch_opt(TdTouchMode mode) {
    touch_.mTchOpt = mode;
    if (mode != TD_TCH_MOVE) {
        touch_.mSelIdC = 0;
        show_leader_select(false);
    }
    if (mode != TD_TCH_SKIL) {
        for (const TdSkillIcon& skill : ui_.skills) skill.chosen->set_visible(false);
        marks_.remove_drag_role();
    }
    if (mode != TD_TCH_MEET && mPntOBJ) std::exchange(mPntOBJ, {})->hide_rang_flags();
}

void QvTdBatScn::update_safe_rang(Vec2 place, bool ring) {
    marks_.show_safe_rang(place, world().get_logic_value(place) < LCK_VAL2, ring);
}

// The map -------------------------------------------------------------------------------------------------------------

void QvTdBatScn::OnTouchTdBatSCN(const Touch& touch) {
    touch_.down = touch.phase == TouchPhase::Began || touch.phase == TouchPhase::Moved;
    if (phase() != BattlePhase::Running) return;
    const Vec2 place = field_.from_world(touch.now);
    switch (touch.phase) {
        case TouchPhase::Began: return on_td_tchscn_begin(place);
        case TouchPhase::Moved:
            touch_.moved = true;
            if (touch_.mSelIdC > 0) update_safe_rang(place);
            return;
        case TouchPhase::Ended: on_td_tchscn_end(place); [[fallthrough]];
        case TouchPhase::Cancelled: marks_.hide_safe_rang();
    }
}

void QvTdBatScn::on_td_tchscn_begin(Vec2 place) {
    touch_.moved = false;
    touch_.mSelIdC = 0;
    if (touch_.mTchOpt == TD_TCH_MEET) return;
    remove_td_tips();
    const BattleObj* picked = world().pick_up_obj(true, place);
    if (!picked || !picked->is_unit_kind(OBJT_LEAD)) return;
    set_touch_opt(TD_TCH_NONE);
    if (is_leader_on_relife()) return;
    update_safe_rang(place);
    enable_leader_move();
}

void QvTdBatScn::on_td_tchscn_end(Vec2 place) {
    const TdRelease release =
        judge_td_release(touch_, world().get_logic_value(place), mPntOBJ && mPntOBJ->is_in_gather(place));
    if (release.ends_mode) set_touch_opt(TD_TCH_NONE);
    marks_.show_touch_flag(release.mark, place);
    switch (release.deed) {
        case TdRelease::nothing: break;
        case TdRelease::stop_leader: stop_leader_move(); [[fallthrough]];
        case TdRelease::let_leader_go: show_leader_select(false); break;
        case TdRelease::move_leader: send_leader(place); break;
        case TdRelease::set_gather:
            if (mPntOBJ) mPntOBJ->use_gather_point(place);
            set_touch_opt(TD_TCH_NONE);
    }
}

// The icons -----------------------------------------------------------------------------------------------------------

void QvTdBatScn::OnClickTdLeadIcn(const Touch& touch) {
    if (phase() != BattlePhase::Running) return;
    const Vec2 place = field_.from_world(touch.now);
    if (touch.phase == TouchPhase::Began) {
        remove_td_tips();
        set_touch_opt(TD_TCH_NONE);
        if (!is_leader_on_relife()) update_safe_rang(place);
        return;
    }
    marks_.hide_safe_rang();
    if (touch.phase == TouchPhase::Moved) {
        if (!revival_.runs() && !ui_.leader.icon->hit(touch.now)) update_safe_rang(place);
    } else if (world().get_logic_value(place) > LCK_FREE || revival_.runs()) {
        stop_leader_move();
    } else {
        enable_leader_move();
        send_leader(place);
    }
}

bool QvTdBatScn::can_use_skl(const TdSkill& skill, bool say_why) const {
    const bool runs = waves_began_ && phase() == BattlePhase::Running;
    const char* why = !runs               ? "战斗中可使用"
                      : skill.mUnit < 1   ? "数据异常"
                      : !skill.is_ready() ? "技能冷却中 ..."
                                          : nullptr;
    if (why && say_why) show_pop_tips(why);
    return !why;
}

void QvTdBatScn::OnClickTdSkill(size_t index, const Touch& touch) {
    TdSkill& skill = mTdSkl[index];
    const TdSkillIcon& icon = ui_.skills[index];
    const Vec2 place = field_.from_world(touch.now);
    const bool began = touch.phase == TouchPhase::Began, over_icon = icon.icon->hit(touch.now);
    if (began) {
        remove_td_tips();
        set_touch_opt(TD_TCH_NONE);
        mbCanUse = can_use_skl(skill, true);
    }
    marks_.hide_safe_rang();
    if (began || touch.phase == TouchPhase::Moved) {
        skill_moved_ = !began;
        if (!mbCanUse || phase() != BattlePhase::Running) return;
        if (began || !over_icon) update_safe_rang(place, skill.mCall < 1);
        icon.chosen->set_visible(true);
        marks_.show_drag_role(place, began ? 180 / 255.f : 1, skill.mCall);
        return;
    }
    set_touch_opt(TD_TCH_NONE);
    if (!skill_moved_ && can_use_skl(skill, false)) show_pop_tips("按住图标，拖到路上使用");
    if (!skill_moved_ || !can_use_skl(skill, false) || over_icon || world().get_logic_value(place) >= LCK_VAL2) return;
    apply_td_skill(world(), mTeamObj, skill, place);
    icon.show(skill);
}
