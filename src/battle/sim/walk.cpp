// Where fighters go, and how they make room for each other.

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/sim/field.h"

namespace {

bool on_its_feet(const Fighter& fighter) { return fighter.fights() && !fighter.fixed && fighter.wall == 0; }

/// Who flies or digs minds no water.
bool can_be_at(const BattleField& field, const Fighter& fighter, BattlePoint at) {
    return fighter.move != UMVT_FLOOR || field.ground.free(at.x, at.y);
}

/// None when it is near enough.
BattlePoint towards(const Fighter& from, BattlePoint to, float near = 1) {
    const float length = distance_between(from.at, to);
    return length <= near ? BattlePoint{} : BattlePoint{(to.x - from.at.x) / length, (to.y - from.at.y) / length};
}

/// Along its road, as long as nobody holds it up.
BattlePoint follow_route(BattleField& field, Fighter& fighter) {
    const std::vector<BattlePoint>& route = field.map.routes[static_cast<size_t>(fighter.route)];
    for (; fighter.leg < std::ssize(route); ++fighter.leg) {
        const BattlePoint next = route[static_cast<size_t>(fighter.leg)];
        if (!is_within(fighter.at, next, 30)) return towards(fighter, next);
    }
    field.tell({.reward = field.plan(fighter).reward, .lives = field.plan(fighter).lives});
    remove_fighter(field, fighter);
    return {};
}

BattlePoint to_castle(const BattleField& field, const Fighter& fighter) {
    const uint8_t foes = other_side(fighter.side);
    if (std::abs(fighter.at.y - field.sides[foes].castle_y) - fighter.radius <= fighter.reach * 0.9f) return {};
    if (fighter.move != UMVT_FLOOR) return {0, foes == OWN_SIDE ? -1.f : 1.f};
    return field.ground.way(foes, fighter.at.x, fighter.at.y);
}

/// Whom it follows: who charmed it, else whom it fights.
const Fighter* followed_by(const BattleField& field, const Fighter& fighter) {
    const Fighter* other = field.find(fighter.now[PROP_IsCharmed] > 0 ? fighter.bound_to : fighter.target);
    return other && other->fights() ? other : nullptr;
}

/// The direction in which a fighter wants to go with a stride of this length; none when it stands well.
BattlePoint wish(const BattleField& field, Fighter& fighter, float stride) {
    if (fighter.now[PROP_IsFear] > 0) return {0, fighter.side == OWN_SIDE ? -1.f : 1.f};
    if (const Fighter* other = followed_by(field, fighter)) {
        if (distance_to(field, fighter, *other) <= fighter.reach * 0.9f) return {};
        return field.is_castle(*other) ? to_castle(field, fighter) : towards(fighter, other->at);
    }
    if (fighter.detours) {
        fighter.detours = !is_within(fighter.at, fighter.via, 40);
        return towards(fighter, fighter.via);
    }
    if (fighter.marches && field.fighting) return to_castle(field, fighter);
    // Near enough is there: it would step to and fro over its post, and push against who stands beside it.
    return towards(fighter, fighter.home, std::max(stride, 16.f));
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
    if (!field.fighting && !fighter.has(BOF_IDLE_MOV)) return;
    const auto far = static_cast<float>(within(fighter.now[PROP_MoveSpeed], 0.0, BatRule::kFastest) * BatRule::kStep);
    const bool on_route = fighter.route >= 0 && fighter.route < std::ssize(field.map.routes) &&
                          !followed_by(field, fighter) && fighter.now[PROP_IsFear] <= 0;
    BattlePoint way = on_route ? follow_route(field, fighter) : wish(field, fighter, far);
    if (way.x == 0 && way.y == 0) return;
    if (!on_route && !can_be_at(field, fighter, {fighter.at.x + way.x * far, fighter.at.y + way.y * far})) {
        way = fighter.marches ? field.ground.way(other_side(fighter.side), fighter.at.x, fighter.at.y)
                              : round_corner(field.ground, fighter, way, far);
    }
    fighter.step = {way.x * far, way.y * far};
    fighter.at.x += fighter.step.x;
    fighter.at.y += fighter.step.y;
}

/// Towards where it goes, or whom it fights.
void turn(const BattleField& field, Fighter& fighter) {
    if (fighter.locked_facing) return;
    if (fighter.walks()) {
        fighter.facing = fighter.step;
    } else if (const Fighter* target = field.find(fighter.target)) {
        const BattlePoint at = place_of(field, *target, fighter);
        fighter.facing = {at.x - fighter.at.x, at.y - fighter.at.y};
    }
}

void shove(const BattleField& field, Fighter& fighter, float x, float y) {
    const BattlePoint to{fighter.at.x + x, fighter.at.y + y};
    if (can_be_at(field, fighter, to)) fighter.at = to;
}

/// Units of one side don't stand on each other: two that overlap move apart.
void make_room(BattleField& field, BattleSide& side) {
    for (const BattleGrid::Pair& pair : side.grid.overlapping(field.now)) {
        const BattleGrid::Place &a = side.grid.sorted(pair.one), &b = side.grid.sorted(pair.other);
        Fighter& one = field.fighters[static_cast<size_t>(a.fighter)];
        Fighter& two = field.fighters[static_cast<size_t>(b.fighter)];
        if ((one.move == UMVT_SKY) != (two.move == UMVT_SKY) || one.has(BOF_BX_LCK) || two.has(BOF_BX_LCK)) continue;
        const float dx = b.x - a.x, dy = b.y - a.y, distance = std::sqrt(dx * dx + dy * dy);
        // Two on the same spot part sideways.
        const float x = distance > 0.01f ? dx / distance : 1, y = distance > 0.01f ? dy / distance : 0;
        const float push = (a.radius + b.radius - distance) * 0.5f;
        // Who is bigger gives way less, and buildings not at all.
        float share = b.radius * b.radius / (a.radius * a.radius + b.radius * b.radius);
        if (one.fixed || two.fixed) share = one.fixed ? 0.f : 1.f;
        if (!one.fixed) shove(field, one, -x * push * share, -y * push * share);
        if (!two.fixed) shove(field, two, x * push * (1 - share), y * push * (1 - share));
    }
}

}  // namespace

void sort_into_cells(BattleField& field) {
    for (BattleSide& side : field.sides) side.grid.clear();
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!fighter.fights() || fighter.wall > 0 || field.is_castle(fighter)) continue;
        field.sides[fighter.side].grid.add({fighter.at.x, fighter.at.y, fighter.radius, i});
    }
    for (BattleSide& side : field.sides) side.grid.sort();
}

void walk(BattleField& field) {
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!on_its_feet(fighter)) continue;
        go(field, fighter);
        turn(field, fighter);
    }
    for (BattleSide& side : field.sides) make_room(field, side);

    const float bottom = field.sides[OWN_SIDE].move_y, top = field.sides[FOE_SIDE].move_y;
    for (int32_t i = 0; i < field.used; ++i) {
        Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (!on_its_feet(fighter)) continue;
        fighter.at.x = within(fighter.at.x, fighter.radius, BatRule::kWidth - fighter.radius);
        // Who comes from behind the line keeps its place in the crowd.
        const float before = fighter.at.y - fighter.step.y;
        fighter.at.y = within(fighter.at.y, bottom, std::max(top, before));
    }
}
