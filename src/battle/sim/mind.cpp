// What fighters decide: whom to attack, and when to use which skill.

#include <algorithm>
#include <cmath>

#include "battle/sim/field.h"

namespace {

constexpr float kLeap = 260;  // from one target to the next

bool confused(const Fighter& fighter) { return fighter.now[PROP_IsCharmed] > 0 || fighter.now[PROP_IsDefect] > 0; }

/// Whether one may choose the other as a target at all.
bool can_seek(const BattleField& field, const Fighter& by, const Fighter& to) {
    if (!to.fights() || to.id == by.id || to.has(BOF_NO_FND) || to.has(BOF_GOD) || to.now[PROP_IsVisible] > 0)
        return false;
    // An enemy who can't be reached yet doesn't strike either: he would stay up there for ever.
    const Fighter& enemy = by.side == OWN_SIDE ? to : by;
    if (to.side != by.side && enemy.at.y > field.top_of_attack && field.sides[FOE_SIDE].castle == 0) return false;
    return field.plan(to).move != UMVT_SKY || field.plan(by).far || by.wall > 0;
}

bool for_friends(const SkillPlan& skill) { return skill.aim >= SkillAim::self; }

float skill_reach(const Fighter& by, const SkillPlan& skill) { return skill.reach > 0 ? skill.reach : by.reach; }

bool castle_in_reach(const BattleField& field, const Fighter& by, float reach) {
    const BattleSide& foe = field.sides[other_side(by.side)];
    return foe.castle > 0 && field.plan(by).target != TGT_UNIT && std::abs(by.at.y - foe.castle_y) <= reach + by.radius;
}

int crowd_around(const BattleGrid& grid, float x, float y, float size) {
    int count = 0;
    grid.near(x, y, size, [&](const BattleGrid::Place&, float) { ++count; });
    return count;
}

/// How much an aim likes a target; the highest wins, and of equals the first.
float liking(BattleField& field, const Fighter& by, const SkillPlan& skill, const Fighter& to, float squared) {
    switch (skill.aim) {
        case SkillAim::front: return -std::abs(to.at.y - field.sides[by.side].castle_y);
        case SkillAim::far: return squared;
        case SkillAim::weak: return -static_cast<float>(to.hp);
        case SkillAim::strong: return static_cast<float>(to.hp);
        case SkillAim::random: return static_cast<float>(field.random.fraction());
        case SkillAim::crowd:  // of equal ones the nearer
            return static_cast<float>(crowd_around(field.sides[to.side].grid, to.at.x, to.at.y, skill.size)) -
                   squared * 1e-7f;
        default: return -squared;
    }
}

Fighter* seek_foe(BattleField& field, const Fighter& by, const SkillPlan& skill, BattlePoint from, float reach,
                  const Fighter* but = nullptr) {
    const uint8_t side = confused(by) ? by.side : other_side(by.side);
    Fighter* best = nullptr;
    float most = 0;
    int looked = 0;
    field.sides[side].grid.near(from.x, from.y, reach + by.radius, [&](const BattleGrid::Place& place, float squared) {
        // Counting a crowd is dear, so of many only some are asked.
        if (skill.aim == SkillAim::crowd && ++looked > 12 && looked % 4 != 0) return;
        if (skill.aim == SkillAim::near && best && -squared <= most) return;
        Fighter& to = field.fighters[static_cast<size_t>(place.fighter)];
        if (&to == but || !can_seek(field, by, to)) return;
        const float likes = liking(field, by, skill, to, squared);
        if (best && likes <= most) return;
        best = &to;
        most = likes;
    });
    return best;
}

Fighter* seek_friend(BattleField& field, Fighter& by, const SkillPlan& skill) {
    if (skill.aim == SkillAim::self) return &by;
    Fighter* castle = field.find(field.sides[by.side].castle);
    if (skill.aim == SkillAim::castle) return castle;
    Fighter* best = nullptr;
    double least = 2;
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& to = field.fighters[static_cast<size_t>(i)];
        if (to.side != by.side || !to.fights() || to.has(BOF_GOD)) continue;
        const double share = to.hp / std::max(to.max_hp(), 1.0);
        if (share >= least) continue;
        best = &to;
        least = share;
    }
    return best ? best : &by;
}

/// Strikes the target and, with skills for several, one after the other near it; the last may be the first again.
void strike_all(BattleField& field, Fighter& by, int16_t index, Fighter* target) {
    const SkillPlan& skill = field.book.skill_plan(index);
    strike(field, by, index, target, place_of(field, *target, by));
    if (for_friends(skill)) return;
    for (int more = 1; more < skill.count; ++more) {
        Fighter* next = seek_foe(field, by, skill, target->at, kLeap, target);
        if (!next) return;
        strike(field, by, index, next, next->at);
        target = next;
    }
}

/// The nearest one, looked for in growing circles: in a crowd the first one is enough.
Fighter* seek_nearest(BattleField& field, const Fighter& by, float reach) {
    static const SkillPlan nearest{};
    for (float close = 200; close < reach; close *= 2) {
        if (Fighter* foe = seek_foe(field, by, nearest, by.at, close)) return foe;
    }
    return seek_foe(field, by, nearest, by.at, reach);
}

/// Who keeps others beside it calls new ones a while after it has lost some.
void look_after_called(BattleField& field, const Fighter& by, SkillOn& on, const SkillPlan& skill) {
    const bool missing = called_by(field, by) < skill.keeps;
    if (!missing) on.ready = field.now + skill.cool_down;
    if (missing && !on.spent && field.tower) {
        field.tower_news.push_back({.caller = by.id, .seconds = (on.ready - field.now) * BatRule::kStep});
    }
    on.spent = missing;
}

bool in_reach(const BattleField& field, const Fighter& by, const Fighter& to) {
    return distance_to(field, by, to) <= by.reach;
}

void look_around(BattleField& field, Fighter& by) {
    Fighter* taunter = field.find(by.taunted_by);
    if (taunter && taunter->fights() && !taunter->has(BOF_GOD)) {
        by.target = taunter->id;
        return;
    }
    const FighterPlan& plan = field.plan(by);
    const bool ignores = plan.target == TGT_TOWER || (plan.move == UMVT_SKY && by.marches);
    const float eyes = field.tower ? BatRule::kTowerSight : BatRule::kSight;
    const float guard = field.tower ? std::max(by.reach, BatRule::kTowerGuard) : BatRule::kGuard;
    const float sight = by.fixed || by.wall ? by.reach : std::max(by.reach, eyes);
    Fighter* foe = ignores ? nullptr : seek_nearest(field, by, sight);
    if (foe && !by.marches && !by.fixed && !by.wall) {
        // A guard doesn't follow further than its post allows.
        const float dx = foe->at.x - by.home.x, dy = foe->at.y - by.home.y;
        if (dx * dx + dy * dy > guard * guard) foe = nullptr;
    }
    by.target = foe ? foe->id : castle_in_reach(field, by, by.reach) ? field.sides[other_side(by.side)].castle : 0;
}

}  // namespace

BattlePoint place_of(const BattleField& field, const Fighter& to, const Fighter& by) {
    if (to.id != field.sides[to.side].castle) return to.at;
    return {std::clamp(by.at.x, 60.f, BatRule::kWidth - 60), field.sides[to.side].castle_y};
}

float distance_to(const BattleField& field, const Fighter& from, const Fighter& to) {
    // A castle is as wide as the field.
    if (to.id == field.sides[to.side].castle) return std::abs(from.at.y - field.sides[to.side].castle_y) - from.radius;
    const float dx = to.at.x - from.at.x, dy = to.at.y - from.at.y;
    return std::sqrt(dx * dx + dy * dy) - from.radius - to.radius;
}

bool use_skill(BattleField& field, Fighter& by, int16_t index) {
    if (index < 0) return false;
    const SkillPlan& skill = field.book.skill_plan(index);
    Fighter* target = nullptr;
    if (for_friends(skill)) {
        target = seek_friend(field, by, skill);
    } else {
        const float reach = skill_reach(by, skill);
        target = seek_foe(field, by, skill, by.at, reach);
        if (!target && castle_in_reach(field, by, reach)) target = field.find(field.sides[other_side(by.side)].castle);
    }
    if (!target) return false;
    field.cue({.kind = BattleCue::cast,
               .fighter = by.id,
               .other = target->id,
               .skill = skill.id,
               .value = field.casting > 0 ? 1.0 : 0.0,
               .at = place_of(field, *target, by)});
    strike_all(field, by, index, target);
    by.busy = field.now + 2 * BatRule::kSwing;
    return true;
}

bool can_cast_active(const Fighter& by) {
    return by.active.plan >= 0 && by.energy >= BatRule::kEnergy && by.now[PROP_CanSkill] <= 0 && !by.has(BOF_NO_SKL);
}

bool cast_active(BattleField& field, Fighter& by) {
    if (!can_cast_active(by)) return false;
    field.casting = field.casts + 1;
    const bool used = use_skill(field, by, by.active.plan);
    field.casting = 0;
    if (!used) return false;
    by.cast = ++field.casts;
    by.cast_damage = 0;
    by.asked = false;
    by.energy = 0;
    gain_energy(field, by, by.now[PROP_ResMPSkill]);
    return true;
}

void think(BattleField& field, Fighter& by) {
    by.cool_down -= by.now[PROP_AttackSpd] * std::max(1 + by.now[PROP_AtkFast], 0.1) * BatRule::kStep;
    if (field.now < by.busy || by.now[PROP_IsFear] > 0) return;

    const int32_t place = by.id % BatRule::kFighters;
    const Fighter* target = field.find(by.target);
    if (!target || !can_seek(field, by, *target)) {
        if (!target || target->id != field.sides[target->side].castle || !target->fights()) by.target = 0;
    }
    const int every = by.target ? BatRule::kLookAgain : BatRule::kLookIdle;
    if ((field.now + place) % every == 0) look_around(field, by);

    if (by.now[PROP_CanSkill] <= 0 && !by.has(BOF_NO_SKL)) {
        for (size_t i = 0; i < by.skill_count; ++i) {
            SkillOn& on = by.skills[i];
            const SkillPlan& skill = field.book.skill_plan(on.plan);
            if (skill.keeps > 0 && (field.now + place) % BatRule::kLookIdle == 0)
                look_after_called(field, by, on, skill);
            if (on.ready > field.now) continue;
            if (skill.when == SkillWhen::aura) {
                on.ready = field.now + skill.cool_down;
                strike(field, by, on.plan, nullptr, by.at);
                continue;
            }
            if (skill.when != SkillWhen::timer) continue;
            if (!use_skill(field, by, on.plan)) continue;
            on.ready = field.now + std::max(skill.cool_down, 1);
            return;
        }
    }

    Fighter* victim = field.find(by.target);
    if (by.cool_down > 0 || by.now[PROP_CanAttack] > 0 || !victim || !in_reach(field, by, *victim)) {
        by.cool_down = std::max(by.cool_down, 0.0);
        return;
    }
    by.cool_down += 1;
    if (BattleRecord* record = field.record(by)) ++record->attacks;
    field.cue({.kind = BattleCue::swing, .fighter = by.id, .other = victim->id, .at = place_of(field, *victim, by)});
    strike_all(field, by, field.plan(by).attack, victim);
    gain_energy(field, by, by.now[PROP_ResMPAtt]);
    fire(field, by, SkillWhen::hit, victim);
}
