// Where fighters go, and how they make room for each other.

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/sim/field.h"

namespace {

bool on_ground(const Fighter& fighter) { return fighter.fights() && !fighter.fixed && fighter.wall == 0; }

BattlePoint towards(const Fighter& from, BattlePoint to) {
    const float dx = to.x - from.at.x, dy = to.y - from.at.y;
    const float length = std::sqrt(dx * dx + dy * dy);
    return length < 1 ? BattlePoint{} : BattlePoint{dx / length, dy / length};
}

/// Along its road, as long as nobody holds it up.
BattlePoint follow_route(BattleField& field, Fighter& fighter) {
    const std::vector<BattlePoint>& route = field.map.routes[static_cast<size_t>(fighter.route)];
    while (fighter.leg < static_cast<int16_t>(route.size())) {
        const BattlePoint next = route[static_cast<size_t>(fighter.leg)];
        const float dx = next.x - fighter.at.x, dy = next.y - fighter.at.y;
        if (dx * dx + dy * dy > 30 * 30) return towards(fighter, next);
        ++fighter.leg;
    }
    field.tower_news.push_back({field.plan(fighter).reward, field.plan(fighter).lives});
    remove_fighter(field, fighter);
    return {};
}

/// The direction in which a fighter wants to go; none when it stands well.
BattlePoint wish(const BattleField& field, Fighter& fighter) {
    const BattleSide& foe = field.sides[other_side(fighter.side)];
    const float back = fighter.side == OWN_SIDE ? -1.f : 1.f;
    if (fighter.now[PROP_IsFear] > 0) return {0, back};
    if (const Fighter* target = field.find(fighter.target); target && target->fights()) {
        if (distance_to(field, fighter, *target) <= fighter.reach * 0.9f) return {};
        if (target->id != foe.castle) return towards(fighter, target->at);
    }
    if (fighter.detours) {
        const float dx = fighter.via.x - fighter.at.x, dy = fighter.via.y - fighter.at.y;
        fighter.detours = dx * dx + dy * dy > 40 * 40;
        return towards(fighter, fighter.via);
    }
    if (!fighter.marches) {
        // Near enough is there: it would step to and fro over its post, and push against who stands beside it.
        const float dx = fighter.home.x - fighter.at.x, dy = fighter.home.y - fighter.at.y;
        return dx * dx + dy * dy > 16 * 16 ? towards(fighter, fighter.home) : BattlePoint{};
    }
    if (std::abs(fighter.at.y - foe.castle_y) - fighter.radius <= fighter.reach * 0.9f) return {};
    return field.ground.way(other_side(fighter.side), fighter.at.x, fighter.at.y);
}

/// The free way nearest to the one that is blocked; none when there is no such way.
BattlePoint round_corner(const BattleGround& ground, const Fighter& fighter, BattlePoint way, float far) {
    constexpr float kTurn = 0.7071f;  // an eighth of a circle
    BattlePoint left = way, right = way;
    for (int turn = 0; turn < 3; ++turn) {
        left = {(left.x - left.y) * kTurn, (left.x + left.y) * kTurn};
        right = {(right.x + right.y) * kTurn, (right.y - right.x) * kTurn};
        for (const BattlePoint& other : fighter.has(BOF_CCW_ON) ? std::array{left, right} : std::array{right, left}) {
            // Looked at a little further on, so that it doesn't shake at a wall.
            if (ground.free(fighter.at.x + other.x * (far + 12), fighter.at.y + other.y * (far + 12))) return other;
        }
    }
    return {};
}

void go(BattleField& field, Fighter& fighter) {
    fighter.step = {};
    if (fighter.now[PROP_CanMove] > 0 || field.now < fighter.busy) return;
    const Fighter* held_by = field.find(fighter.target);
    const bool on_route = fighter.route >= 0 && (!held_by || !held_by->fights()) && fighter.now[PROP_IsFear] <= 0;
    BattlePoint way = on_route ? follow_route(field, fighter) : wish(field, fighter);
    if (way.x == 0 && way.y == 0) return;
    const auto far = static_cast<float>(std::max(fighter.now[PROP_MoveSpeed], 0.0) * BatRule::kStep);
    if (!on_route && !field.ground.free(fighter.at.x + way.x * far, fighter.at.y + way.y * far)) {
        way = fighter.marches ? field.ground.way(other_side(fighter.side), fighter.at.x, fighter.at.y)
                              : round_corner(field.ground, fighter, way, far);
    }
    fighter.step = {way.x * far, way.y * far};
    fighter.at.x += fighter.step.x;
    fighter.at.y += fighter.step.y;
}

/// Units of one side don't stand on each other: two that overlap move apart.
void make_room(BattleField& field, BattleSide& side) {
    side.grid.pairs(field.now, [&](const BattleGrid::Place& a, const BattleGrid::Place& b) {
        const float dx = b.x - a.x, dy = b.y - a.y, apart = a.radius + b.radius;
        const float squared = dx * dx + dy * dy;
        if (squared >= apart * apart) return;
        Fighter& one = field.fighters[static_cast<size_t>(a.fighter)];
        Fighter& two = field.fighters[static_cast<size_t>(b.fighter)];
        const float distance = std::sqrt(squared);
        // Two on the same spot part sideways.
        const float x = distance > 0.01f ? dx / distance : 1, y = distance > 0.01f ? dy / distance : 0;
        const float push = (apart - distance) * 0.5f;
        // Who is bigger gives way less, and buildings not at all.
        float share = b.radius * b.radius / (a.radius * a.radius + b.radius * b.radius);
        if (one.fixed || two.fixed) share = one.fixed ? 0.f : 1.f;
        if ((one.fixed && two.fixed) || one.has(BOF_BX_LCK) || two.has(BOF_BX_LCK)) return;
        one.at.x -= x * push * share;
        one.at.y -= y * push * share;
        two.at.x += x * push * (1 - share);
        two.at.y += y * push * (1 - share);
    });
}

}  // namespace

void sort_into_cells(BattleField& field) {
    for (BattleSide& side : field.sides) side.grid.clear();
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!fighter.fights() || fighter.wall > 0 || fighter.id == field.sides[fighter.side].castle) continue;
        field.sides[fighter.side].grid.add({fighter.at.x, fighter.at.y, fighter.radius, i});
    }
    for (BattleSide& side : field.sides) side.grid.sort();
}

void walk(BattleField& field) {
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (on_ground(fighter)) go(field, fighter);
    }
    for (BattleSide& side : field.sides) make_room(field, side);

    const float bottom = field.sides[OWN_SIDE].move_y, top = field.sides[FOE_SIDE].move_y;
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!on_ground(fighter)) continue;
        fighter.at.x = std::clamp(fighter.at.x, fighter.radius, BatRule::kWidth - fighter.radius);
        // Who comes from behind the line keeps its place in the crowd.
        const float before = fighter.at.y - fighter.step.y;
        fighter.at.y = std::clamp(fighter.at.y, bottom, std::max({top, bottom, before}));
        if (fighter.locked_facing) continue;
        if (fighter.step.x != 0 || fighter.step.y != 0) {
            fighter.facing = fighter.step;
        } else if (const Fighter* target = field.find(fighter.target)) {
            fighter.facing = {target->at.x - fighter.at.x, target->at.y - fighter.at.y};
        }
    }
}
