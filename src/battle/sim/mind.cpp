// What fighters decide: whom to attack, and when to use which skill.

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "battle/sim/field.h"

namespace {

/// Not everybody looks around in the same step.
bool has_turn(const BattleField& field, const Fighter& by, int every) { return (field.now + by.place()) % every == 0; }

bool beside_itself(const Fighter& fighter) { return fighter.now[PROP_IsFear] > 0 || fighter.now[PROP_IsCharmed] > 0; }

bool may_cast(const Fighter& by) { return by.now[PROP_CanSkill] <= 0 && !by.has(BOF_NO_SKL) && !beside_itself(by); }

/// Whether one may choose the other as a target at all.
bool can_seek(const BattleField& field, const Fighter& by, const Fighter& to) {
    if (!to.fights() || &to == &by || to.side != by.foes() || to.has(BOF_NO_FND) || to.out_of_reach()) return false;
    if (field.is_castle(to)) return to.side != by.side;
    if (to.now[PROP_IsVisible] > 0 || (to.move == UMVT_UNDER && to.walks())) return false;
    // An enemy who can't be reached yet doesn't strike either: it would stay up there for ever.
    const Fighter& enemy = by.side == OWN_SIDE ? to : by;
    if (to.side != by.side && enemy.at.y > field.top_of_attack && field.sides[FOE_SIDE].castle == 0) return false;
    return to.move != UMVT_SKY || by.wall > 0 || field.plan(by).far;
}

Fighter* castle_in_reach(BattleField& field, const Fighter& by, float reach) {
    Fighter* castle = field.find(field.sides[other_side(by.side)].castle);
    if (!castle || field.plan(by).target == TGT_UNIT || !can_seek(field, by, *castle)) return nullptr;
    return distance_to(field, by, *castle) <= reach ? castle : nullptr;
}

int crowd_around(const BattleGrid& grid, BattlePoint at, float size) {
    int count = 0;
    grid.near(at.x, at.y, size, [&](const BattleGrid::Place&, float) { ++count; });
    return count;
}

/// How much an aim likes a target; the highest wins, and of equals the first.
double liking(BattleField& field, const Fighter& by, const SkillPlan& skill, const Fighter& to, float squared) {
    switch (skill.aim) {
        case SkillAim::front: return -std::abs(to.at.y - field.sides[by.side].castle_y);
        case SkillAim::far: return squared;
        case SkillAim::weak: return -to.hp;
        case SkillAim::strong: return to.hp;
        case SkillAim::random: return field.random.fraction();
        case SkillAim::crowd:  // of equal ones the nearer
            return crowd_around(field.sides[to.side].grid, to.at, skill.size) - squared * 1e-8;
        default: return -squared;
    }
}

Fighter* seek_foe(BattleField& field, const Fighter& by, const SkillPlan& skill, BattlePoint from, float reach,
                  std::span<const Fighter* const> but = {}) {
    const BattleGrid& foes = field.sides[by.foes()].grid;
    const auto at = [&](const BattleGrid::Place& place) { return &field.fighters[static_cast<size_t>(place.fighter)]; };
    const auto may_be = [&](const BattleGrid::Place& place) {
        return can_seek(field, by, *at(place)) && std::ranges::find(but, at(place)) == but.end();
    };
    if (skill.aim == SkillAim::near) {
        const BattleGrid::Place* nearest = foes.nearest(from.x, from.y, reach + by.radius, may_be);
        return nearest ? at(*nearest) : nullptr;
    }
    Fighter* best = nullptr;
    double most = 0;
    int looked = 0;
    foes.near(from.x, from.y, reach + by.radius, [&](const BattleGrid::Place& place, float squared) {
        // Counting a crowd is dear, so of many only some are asked.
        if (skill.aim == SkillAim::crowd && best && ++looked > 12 && looked % 4 != 0) return;
        if (!may_be(place)) return;
        const double likes = liking(field, by, skill, *at(place), squared);
        if (best && likes <= most) return;
        best = at(place);
        most = likes;
    });
    return best;
}

/// The nearest one, looked for in growing circles: in a crowd the first one is enough.
Fighter* seek_nearest(BattleField& field, const Fighter& by, float reach) {
    static const SkillPlan nearest{};
    for (float close = 50; close < reach; close *= 2) {
        if (Fighter* foe = seek_foe(field, by, nearest, by.at, close)) return foe;
    }
    return seek_foe(field, by, nearest, by.at, reach);
}

/// Whether a side has somebody like that among those whom healing reaches.
template <class Test>
bool any_friend(BattleField& field, uint8_t side, Test test) {
    const auto fits = [&](Fighter* one) {
        return one && one->fights() && one->side == side && !one->out_of_reach() && test(*one);
    };
    return fits(field.find(field.sides[side].castle)) ||
           std::ranges::any_of(field.sides[side].grid.places(), [&](const BattleGrid::Place& place) {
               return fits(&field.fighters[static_cast<size_t>(place.fighter)]);
           });
}

Fighter* worst_off(BattleField& field, uint8_t side) {
    Fighter* worst = nullptr;
    any_friend(field, side, [&](Fighter& one) {
        if (!worst || one.health() < worst->health()) worst = &one;
        return false;
    });
    return worst;
}

/// Whom a skill goes for; the caster itself for one that works around it. None when there is nobody.
Fighter* take_aim(BattleField& field, Fighter& by, const SkillPlan& skill, float reach) {
    switch (skill.aim) {
        case SkillAim::here:
        case SkillAim::self: return &by;
        case SkillAim::castle: return field.find(field.sides[by.side].castle);
        case SkillAim::wall: return castle_in_reach(field, by, reach);
        case SkillAim::friend_hurt:
        case SkillAim::friends: {
            Fighter* worst = worst_off(field, by.side);
            return worst ? worst : &by;
        }
        default: {
            Fighter* foe = seek_foe(field, by, skill, by.at, reach);
            return foe ? foe : castle_in_reach(field, by, reach);
        }
    }
}

float reach_of(const Fighter& by, const SkillPlan& skill) { return skill.reach > 0 ? skill.reach : by.reach; }

/// Left to themselves, fighters don't heal the healthy, nor cheer while there is nobody to fight.
bool is_needed(BattleField& field, const Fighter& by, const SkillPlan& skill) {
    if (skill.aim == SkillAim::here) return seek_nearest(field, by, skill.size) || castle_in_reach(field, by, by.reach);
    if (!skill.for_friends() || skill.keeps > 0) return true;
    if (skill.mends)
        return any_friend(field, by.side, [](const Fighter& one) { return one.health() < BatRule::kMendBelow; });
    const float sight = std::max(by.reach, BatRule::kCheer);
    return seek_nearest(field, by, sight) || castle_in_reach(field, by, sight);
}

/// Strikes the target and, with skills for several, leaps on from one to the next: to new ones as long as there are
/// any.
void strike_all(BattleField& field, Fighter& by, int16_t index, const Fighter& target) {
    const SkillPlan& skill = field.book.skill_plan(index);
    strike_own(field, by, index);
    strike(field, by, index, skill.aim == SkillAim::here ? nullptr : &target);
    if (skill.count == 1 || skill.for_friends()) return;
    std::array<const Fighter*, BatRule::kLeaps> struck{&target};
    for (size_t count = 1; count < static_cast<size_t>(skill.count); ++count) {
        const auto before = std::span(struck).first(count);
        const BattlePoint from = place_of(field, *before.back(), by);
        const Fighter* next = seek_foe(field, by, skill, from, BatRule::kLeap, before);
        if (!next) next = seek_foe(field, by, skill, from, BatRule::kLeap, before.last(1));
        if (!next) return;
        strike(field, by, index, struck[count] = next);
    }
}

/// Who keeps others beside it calls new ones a while after it has lost some.
void look_after_called(BattleField& field, const Fighter& by, SkillOn& on, const SkillPlan& skill) {
    const bool missing = called_by(field, by) < calls_of(by, skill.keeps);
    if (!missing) on.ready = field.now + std::max(skill.cool_down, 1);
    if (missing && !on.spent && field.tower)
        field.tell({.caller = by.id, .seconds = std::max(on.ready - field.now, 0) * BatRule::kStep});
    on.spent = missing;
}

bool use_timed_skill(BattleField& field, Fighter& by) {
    for (SkillOn& on : by.skills) {
        const SkillPlan& skill = field.book.skill_plan(on.plan);
        if (skill.when != SkillWhen::timer) continue;
        if (skill.keeps > 0) look_after_called(field, by, on, skill);
        if (on.ready > field.now || !is_needed(field, by, skill) || !use_skill(field, by, on.plan)) continue;
        on.ready = field.now + skill.cool_down;
        return true;
    }
    return false;
}

bool use_own_skills(BattleField& field, Fighter& by, bool by_hand) {
    if (!has_turn(field, by, BatRule::kLookIdle) || !may_cast(by)) return false;
    if (!by_hand && can_cast_active(by)) {
        const bool wanted = by.asked || is_needed(field, by, field.book.skill_plan(by.active.plan));
        if (wanted && cast_active(field, by)) return true;
    }
    return use_timed_skill(field, by);
}

/// Whom a taunted fighter has to go for. Who calls from a wall draws them to the wall.
Fighter* challenger_of(BattleField& field, const Fighter& by) {
    Fighter* taunter = by.now[PROP_IsTaunted] > 0 ? field.find(by.bound_to) : nullptr;
    Fighter* body = taunter ? &body_of(field, *taunter) : nullptr;
    if (!body || !can_seek(field, by, *body)) return nullptr;
    return !by.fixed || distance_to(field, by, *body) <= by.reach ? body : nullptr;
}

Fighter* choose_target(BattleField& field, const Fighter& by) {
    if (Fighter* challenger = challenger_of(field, by)) return challenger;
    const bool stands = by.fixed || by.wall > 0;
    const bool ignores = field.plan(by).target == TGT_TOWER || (by.move == UMVT_SKY && by.marches);
    const float eyes = stands ? 0 : field.tower ? BatRule::kTowerSight : BatRule::kSight;
    Fighter* foe = ignores && by.foes() != by.side ? nullptr : seek_nearest(field, by, std::max(by.reach, eyes));
    // A guard doesn't follow further than its post allows.
    const float guard = field.tower ? std::max(by.reach, BatRule::kTowerGuard) : BatRule::kGuard;
    if (foe && (by.marches || stands || is_within(foe->at, by.home, guard))) return foe;
    return castle_in_reach(field, by, by.reach);
}

void attack(BattleField& field, Fighter& by, Fighter& victim) {
    by.cool_down += 1;
    ++by.attacks;
    if (BattleRecord* record = field.record(by)) ++record->attacks;
    field.cue({.kind = BattleCue::swing, .fighter = by.id, .other = victim.id, .at = place_of(field, victim, by)});
    strike_all(field, by, field.plan(by).attack, victim);
    gain_energy(field, by, by.now[PROP_ResMPAtt]);
    fire(field, by, SkillWhen::hit, &victim);
}

}  // namespace

BattlePoint place_of(const BattleField& field, const Fighter& to, const Fighter& by) {
    if (!field.is_castle(to)) return to.at;
    return {within(by.at.x, 60.f, BatRule::kWidth - 60), field.sides[to.side].castle_y};
}

float distance_to(const BattleField& field, const Fighter& from, const Fighter& to) {
    if (field.is_castle(to)) return std::abs(from.at.y - field.sides[to.side].castle_y) - from.radius;
    return distance_between(from.at, to.at) - from.radius - to.radius;
}

Fighter* seek_instead(BattleField& field, Fighter& by, const SkillPlan& skill, BattlePoint at) {
    if (skill.for_friends()) return worst_off(field, by.side);
    Fighter* beside = seek_foe(field, by, skill, at, BatRule::kLeap);
    return beside ? beside : take_aim(field, by, skill, reach_of(by, skill));
}

bool use_skill(BattleField& field, Fighter& by, int16_t index, float reach) {
    if (index < 0) return false;
    const SkillPlan& skill = field.book.skill_plan(index);
    const Fighter* target = take_aim(field, by, skill, std::max(reach, reach_of(by, skill)));
    if (!target) return false;
    field.cue({.kind = BattleCue::cast,
               .fighter = by.id,
               .other = target->id,
               .skill = skill.id,
               .value = field.casting > 0 ? 1.0 : 0.0,
               .at = place_of(field, *target, by)});
    strike_all(field, by, index, *target);
    ++by.skills_used;
    by.busy = field.now + 2 * BatRule::kSwing;
    return true;
}

bool can_cast_active(const Fighter& by) { return by.active.plan >= 0 && by.energy >= by.max_energy() && may_cast(by); }

bool cast_active(BattleField& field, Fighter& by) {
    if (!can_cast_active(by)) return false;
    field.casting = field.casts + 1;
    const bool used = use_skill(field, by, by.active.plan);
    field.casting = 0;
    if (!used) return false;
    by.cast = ++field.casts;
    by.cast_damage = by.cast_care = 0;
    by.by_hand = std::exchange(by.asked, false);
    by.energy = 0;
    gain_energy(field, by, by.now[PROP_ResMPSkill]);
    return true;
}

void fire(BattleField& field, Fighter& by, SkillWhen when, Fighter* other) {
    for (SkillOn& on : by.skills) {
        const SkillPlan& skill = field.book.skill_plan(on.plan);
        if (skill.when != when || on.ready > field.now || on.spent || !field.happens(skill.chance)) continue;
        Fighter* body = other ? &body_of(field, *other) : nullptr;
        const bool answers = skill.aim == SkillAim::near && body && can_seek(field, by, *body);
        const Fighter* target = answers                          ? body
                                : skill.aim == SkillAim::friends ? &by
                                                                 : take_aim(field, by, skill, reach_of(by, skill));
        if (!target) continue;
        on.ready = field.now + skill.cool_down;
        on.spent = when == SkillWhen::low && skill.cool_down == 0;
        strike_all(field, by, on.plan, *target);
    }
}

void begin_skills(BattleField& field, Fighter& fighter) {
    fire(field, fighter, SkillWhen::start, nullptr);
    // Skills that come by themselves don't all come at once.
    for (SkillOn& on : fighter.skills) {
        const SkillPlan& skill = field.book.skill_plan(on.plan);
        if (skill.when != SkillWhen::timer) continue;
        on.ready = field.now + static_cast<int32_t>(skill.cool_down * (0.2 + 0.4 * field.random.fraction()));
    }
}

void think(BattleField& field, Fighter& by, bool by_hand) {
    const double haste = std::max(1 + by.now[PROP_AtkFast], BatRule::kLeastShare);
    by.cool_down = std::max(by.cool_down, 0.0) - within(by.now[PROP_AttackSpd] * haste * BatRule::kStep, 0.0, 1.0);
    if (!by.skills.empty() && has_turn(field, by, BatRule::kLookIdle)) fire(field, by, SkillWhen::aura, nullptr);
    if (field.now < by.busy || beside_itself(by)) return;

    Fighter* victim = field.find(by.target);
    if (victim && !can_seek(field, by, *victim)) victim = nullptr;
    if (has_turn(field, by, victim ? BatRule::kLookAgain : BatRule::kLookIdle)) victim = choose_target(field, by);
    by.target = victim ? victim->id : 0;

    if (use_own_skills(field, by, by_hand)) return;
    if (by.cool_down > 0 || by.now[PROP_CanAttack] > 0 || !victim) return;
    if (distance_to(field, by, *victim) <= by.reach) attack(field, by, *victim);
}
