// Blows and spells on their way, and whom they reach where they land.

#include <algorithm>
#include <cmath>

#include "battle/sim/field.h"

namespace {

void push_back(const BattleField& field, Fighter& to, float distance) {
    if (distance == 0 || to.fixed || to.has(BOF_BOSS) || to.now[PROP_ImmuneControl] > 0) return;
    const float y = to.at.y + (to.side == FOE_SIDE ? distance : -distance);  // whence it came
    const float top = std::max(field.sides[FOE_SIDE].move_y, to.at.y);
    if (field.ground.free(to.at.x, y)) to.at.y = within(y, field.sides[OWN_SIDE].move_y, top);
}

void reach(BattleField& field, Fighter& by, const SkillPlan& skill, Fighter& to) {
    if (!to.fights() || (to.out_of_reach() && !skill.for_friends())) return;
    apply_effects(field, by, to, skill.effects, skill.growth);
    if (to.fights()) push_back(field, to, skill.push);
}

/// Who stands in an area. They are noted first, because a blow may call others.
class Reached {
public:
    void add(int32_t place) { places_[count_++] = static_cast<int16_t>(place); }

    template <class Test>
    void add_all(const BattleField& field, uint8_t side, Test inside) {
        for (int32_t i = 0; i < field.used; ++i) {
            const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
            if (fighter.side == side && fighter.fights() && inside(fighter)) add(i);
        }
    }

    const int16_t* begin() const { return places_.data(); }
    const int16_t* end() const { return places_.data() + count_; }

private:
    std::array<int16_t, BatRule::kFighters + 1> places_;
    size_t count_ = 0;
};

void find_in_circle(const BattleField& field, const BattleShot& shot, const SkillPlan& skill, Reached& reached) {
    const BattleSide& side = field.sides[shot.side];
    if (skill.for_friends()) {  // those on the wall are in no cell
        reached.add_all(field, shot.side, [&](const Fighter& to) {
            return !field.is_castle(to) && is_within(to.at, shot.aim, skill.size + to.radius);
        });
    } else {
        side.grid.near(shot.aim.x, shot.aim.y, skill.size,
                       [&](const BattleGrid::Place& place, float) { reached.add(place.fighter); });
    }
    if (field.find(side.castle) && std::abs(shot.aim.y - side.castle_y) <= skill.size)
        reached.add(side.castle % BatRule::kFighters);
}

void find_on_line(const BattleField& field, const BattleShot& shot, const SkillPlan& skill, Reached& reached) {
    const float dx = shot.aim.x - shot.start.x, dy = shot.aim.y - shot.start.y;
    const float length = std::max(std::sqrt(dx * dx + dy * dy), 1.f);
    reached.add_all(field, shot.side, [&](const Fighter& to) {
        if (to.id == shot.target) return true;
        const float x = to.at.x - shot.start.x, y = to.at.y - shot.start.y;
        const float along = (x * dx + y * dy) / length, across = std::abs(x * dy - y * dx) / length;
        return !field.is_castle(to) && along > 0 && along <= std::max(skill.reach, length) &&
               across <= skill.size + to.radius;
    });
}

/// A skill isn't lost because somebody else's arrow came first: it goes for whoever is still there.
Fighter* target_of(BattleField& field, Fighter& by, const BattleShot& shot, const SkillPlan& skill) {
    Fighter* target = field.find(shot.target);
    if (target && target->fights()) return target;
    const bool has_fallen = skill.shape != SkillShape::one && shot.hits < skill.hits;
    if (shot.target == 0 || skill.when == SkillWhen::attack || has_fallen) return nullptr;
    return seek_instead(field, by, skill, shot.aim);
}

void land(BattleField& field, BattleShot& shot) {
    Fighter* by = field.find(shot.from);
    if (!by) return;
    const SkillPlan& skill = field.book.skill_plan(shot.plan);
    if (shot.own) return apply_own_effects(field, *by, skill.own_effects, skill.growth);

    Fighter* target = target_of(field, *by, shot, skill);
    // A spell with several hits stays where it fell; everything else finds its target wherever that went.
    if (target && (skill.hits == 1 || target->id != shot.target)) shot.aim = place_of(field, *target, *by);
    if (target) shot.target = target->id;
    if (skill.when != SkillWhen::attack || skill.shape != SkillShape::one) {
        field.cue({.kind = BattleCue::land,
                   .fighter = by->id,
                   .other = target ? target->id : shot.target,
                   .skill = skill.id,
                   .value = skill.size,
                   .at = shot.aim});
    }
    Reached reached;
    switch (skill.shape) {
        case SkillShape::one:
            if (target) reached.add(target->place());
            break;
        case SkillShape::circle: find_in_circle(field, shot, skill, reached); break;
        case SkillShape::line: find_on_line(field, shot, skill, reached); break;
        case SkillShape::all: reached.add_all(field, shot.side, [](const Fighter&) { return true; }); break;
    }
    for (const int16_t place : reached) {
        Fighter& to = field.fighters[static_cast<size_t>(place)];
        if (skill.race != 0 && field.plan(to).race != skill.race) continue;
        if (&to != by || &to == target || skill.for_friends()) reach(field, *by, skill, to);
    }
    // Who is called comes, also when there is nobody left to come against.
    if (skill.calls && reached.begin() == reached.end()) apply_effects(field, *by, *by, skill.effects, skill.growth);
}

}  // namespace

void strike(BattleField& field, Fighter& by, int16_t plan, const Fighter* target) {
    if (field.shots.size() == field.shots.capacity()) return;
    const SkillPlan& skill = field.book.skill_plan(plan);
    const BattlePoint at = target ? place_of(field, *target, by) : by.at;
    const float flight =
        skill.speed > 0 ? std::min(distance_between(by.at, at) / skill.speed, BatRule::kMostFlight) : 0;
    const int32_t takes = BatRule::kSwing + steps_of(flight);
    field.shots.push_back({.from = by.id,
                           .target = target ? target->id : 0,
                           .lands = field.now + takes,
                           .start = by.at,
                           .aim = at,
                           .plan = plan,
                           .hits = skill.hits,
                           .side = target                ? target->side
                                   : skill.for_friends() ? by.side
                                                         : by.foes(),
                           .cast = field.casting});
    if (skill.speed == 0) return;
    field.cue({.kind = BattleCue::shoot,
               .fighter = by.id,
               .other = target ? target->id : 0,
               .skill = skill.id,
               .at = at,
               .seconds = static_cast<float>(takes * BatRule::kStep)});
}

void strike_own(BattleField& field, const Fighter& by, int16_t plan) {
    if (field.book.skill_plan(plan).own_effects.count == 0 || field.shots.size() == field.shots.capacity()) return;
    field.shots.push_back(
        {.from = by.id, .lands = field.now + BatRule::kSwing, .plan = plan, .own = true, .cast = field.casting});
}

void land_shots(BattleField& field) {
    // Those struck while others land come behind, and none of them lands in this step: so no skill that answers
    // another can go round in circles.
    size_t kept = 0;
    for (size_t i = 0; i < field.shots.size(); ++i) {
        if (field.shots[i].lands > field.now) {
            field.shots[kept++] = field.shots[i];
            continue;
        }
        BattleShot shot = field.shots[i];
        field.casting = shot.cast;
        land(field, shot);
        field.casting = 0;
        if (--shot.hits <= 0) continue;
        shot.lands = field.now + field.book.skill_plan(shot.plan).gap;
        field.shots[kept++] = shot;
    }
    field.shots.resize(kept);
}
