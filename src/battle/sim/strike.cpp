// Blows and spells: whom they reach, and what they do there.

#include <algorithm>
#include <cmath>

#include "battle/sim/field.h"

namespace {

/// What a bonus and a reduction make of an amount: +50 % is half more, -50 % a third less, and nothing turns negative.
double changed_by(double sum) { return sum >= 0 ? 1 + sum : 1 / (1 - sum); }

/// A wall hero can't be hurt. What it drains, and how badly off it is, is the castle's life.
Fighter& body_of(BattleField& field, Fighter& fighter) {
    if (fighter.wall == 0) return fighter;
    Fighter* castle = field.find(field.sides[fighter.side].castle);
    return castle ? *castle : fighter;
}

double health_share(const Fighter& fighter) { return fighter.hp / std::max(fighter.max_hp(), 1.0); }

struct Blow {
    double amount = 0;
    bool critical = false, missed = false;
};

double kind_bonus(const Fighter& by, const Fighter& to, int32_t property) {
    switch (property) {
        case PROP_ComDmg: return by.now[PROP_ComDmgAdd] - to.now[PROP_ComDmgRedu];
        case PROP_SkillDmg: return by.now[PROP_SkillDmgAdd] - to.now[PROP_SkillDmgRedu];
        case PROP_SiegeDmg: return by.now[PROP_SiegeDmgAdd] - to.now[PROP_SiegeDmgRedu];
        default: return 0;
    }
}

bool immune(const Fighter& to, int32_t property) {
    if (to.has(BOF_GOD) || to.now[PROP_IsInvincible] > 0) return true;
    if (property == PROP_ComDmg) return to.now[PROP_ImmuneComAtt] > 0;
    if (property == PROP_SkillDmg) return to.now[PROP_ImmuneSkillDmg] > 0;
    return property == PROP_SiegeDmg && to.now[PROP_ImmuneSiegeDmg] > 0;
}

/// The whole damage formula; the design note has it in one line.
Blow work_out_blow(BattleField& field, Fighter& by, const Fighter& to, const JXAttrExe& operation, float growth) {
    Blow blow;
    const FighterPlan& attacker = field.plan(by);
    const FighterPlan& victim = field.plan(to);
    const auto rating = [&](int32_t plus, int32_t minus) { return (by.now[plus] - to.now[minus]) / BatRule::kRating; };

    if (operation.mPropID == PROP_ComDmg &&
        field.random.fraction() < std::min(-rating(PROP_HitV, PROP_DogV), BatRule::kMissMost)) {
        blow.missed = true;
        return blow;
    }
    blow.amount = operation.mAttVal * growth * right_value(field, operation, by, to);
    if (operation.mPropID != PROP_RealDmg) {
        // Armour is measured against the stronger of both, so that many small blows aren't lost on it.
        const double attack = std::max({by.now[PROP_Attack], to.now[PROP_Attack], 1.0});
        double armour = std::max(to.now[PROP_Armor] - by.now[PROP_ArmorB], 0.0);
        if (attacker.damage == DAM_AP) armour *= victim.magic_share;
        blow.amount *= attack / (attack + armour);
    }
    double bonus = by.now[PROP_DmgAdd] - to.now[PROP_DmgRedu] + kind_bonus(by, to, operation.mPropID);
    if (attacker.counters > 0 && attacker.counters == victim.race) bonus += BatRule::kRaceCounter;
    if (health_share(to) < BatRule::kWeakBelow) bonus += by.now[PROP_AkillAdd] + operation.mArgB / 100.0;
    if (health_share(body_of(field, by)) < BatRule::kWeakBelow) bonus += by.now[PROP_BkillAdd];
    if (field.players) {
        bonus += by.now[PROP_PVPDmgAdd] - to.now[PROP_PVPDmgRedu];
        blow.amount *= BatRule::kPlayers;
    }
    if (field.now > field.tired) blow.amount *= 1 + (field.now - field.tired) * BatRule::kStep * BatRule::kTiring;
    if (victim.kind == OBJT_TOWER) bonus -= to.now[PROP_DefenseAdd];
    blow.amount *= changed_by(bonus) * (1 + BatRule::kSpread * (2 * field.random.fraction() - 1));

    if (field.random.fraction() < std::min(rating(PROP_CriticalV, PROP_CriticalB), BatRule::kCritMost)) {
        blow.critical = true;
        blow.amount *= 1 + std::max(BatRule::kCritDamage + by.now[PROP_CriticalD] - to.now[PROP_CriticalR], 0.1);
    }
    return blow;
}

void count_damage(BattleField& field, const Fighter& by, int32_t property, double amount) {
    BattleRecord* record = field.record(by);
    if (!record) return;
    if (property == PROP_ComDmg) {
        record->attack_damage += amount;
    } else if (property == PROP_SiegeDmg) {
        record->siege_damage += amount;
    } else {
        record->skill_damage += amount;
    }
}

/// Gives what the blow took away, so that a drain can give it to its master.
double deal(BattleField& field, Fighter& by, Fighter& to, const SkillEffect& effect, float growth) {
    const int32_t property = effect.operation.mPropID;
    if (immune(to, property)) return 0;
    const Blow blow = work_out_blow(field, by, to, effect.operation, growth);
    if (blow.missed) {
        field.cue({.kind = BattleCue::miss, .fighter = to.id, .other = by.id, .at = to.at});
        return 0;
    }
    field.cue({.kind = blow.critical ? BattleCue::crit : BattleCue::hit,
               .fighter = to.id,
               .other = by.id,
               .skill = property == PROP_ComDmg ? 0 : 1,
               .value = blow.amount,
               .at = place_of(field, to, by)});
    const double before = to.hp;
    hurt(field, &by, to, blow.amount);
    const double taken = before - std::max(to.hp, 0.0);
    count_damage(field, by, property, taken);
    if (field.casting > 0 && field.casting == by.cast) by.cast_damage += taken;

    if (by.now[PROP_BloodAdd] > 0) heal(field, &by, body_of(field, by), taken * by.now[PROP_BloodAdd]);
    if (property == PROP_ComDmg && to.now[PROP_ReboundAdd] > 0 && !by.has(BOF_GOD) &&
        (to.now[PROP_ReboundChance] <= 0 || field.random.fraction() < to.now[PROP_ReboundChance])) {
        hurt(field, &to, by, blow.amount * to.now[PROP_ReboundAdd]);
    }
    return taken;
}

void call_units(BattleField& field, Fighter& by, Fighter& to, const SkillEffect& effect) {
    const Loadout& master = field.loadout(by);
    const int there = effect.seconds > 0 ? 0 : called_by(field, by);
    const int count = effect.count + static_cast<int>(by.now[PROP_SummNumAdd]);
    for (int i = there; i < count; ++i) {
        Fighter* called = add_fighter(field, master.call_plan >= 0 ? master.call_plan : effect.link, by.side);
        if (!called) return;
        const float side = static_cast<float>((i + 1) / 2 * (i % 2 ? 60 : -60));
        const BattlePoint offset = static_cast<size_t>(i) < master.call_places.size()
                                       ? master.call_places[static_cast<size_t>(i)]
                                       : BattlePoint{side, 0};
        const auto beside = [&](BattlePoint place) {
            return BattlePoint{std::clamp(place.x + master.call_offset.x + offset.x, 30.f, BatRule::kWidth - 30),
                               place.y + master.call_offset.y + offset.y};
        };
        called->at = beside(by.wall ? to.at : by.at);
        called->home = by.fixed ? beside(by.home) : called->at;  // a barracks sends them to where they gather
        called->guest = true;
        called->master = by.id;
        called->marches = by.marches;
        called->flag(BOF_CALL, true);
        called->state = FighterState::ready;
        if (effect.seconds > 0)
            called->ends = field.now + static_cast<int32_t>(effect.seconds * BatRule::kStepsPerSecond);
        called->record = by.record;
        // Called units are as strong as their master, in the proportions of their own row.
        work_out_attributes(
            field, *called,
            by.ready[PROP_Attack] / std::max(field.plan(by).base[PROP_Attack], 1.0) * (1 + by.now[PROP_SummTimeAdd]));
        if (master.call_plan >= 0) {  // who takes their place has the strength that its caller was given for it
            for (const int32_t property : {PROP_MaxHP, PROP_Attack, PROP_Armor, PROP_ArmorB})
                called->ready[property] = by.ready[property];
            apply_statuses(field, *called);
        }
        called->hp = called->max_hp();
        field.cue({.kind = BattleCue::enter, .fighter = called->id, .other = by.id, .at = called->at});
    }
}

void apply_effect(BattleField& field, Fighter& by, Fighter& to, const SkillEffect& effect, float growth,
                  double& taken) {
    const JXAttrExe& operation = effect.operation;
    const auto amount = [&] { return operation.mAttVal * growth * right_value(field, operation, by, to); };
    if (effect.chance < 100 && field.random.fraction() * 100 >= effect.chance) return;
    switch (effect.kind) {
        case EffectKind::damage: taken += deal(field, by, to, effect, growth); break;
        case EffectKind::heal:
            // Life out of the damage just dealt goes to who dealt it.
            if (operation.mDTfrm == DTF_myDmgNow) {
                heal(field, &by, body_of(field, by), operation.mAttVal * taken);
            } else {
                heal(field, &by, to, amount());
            }
            break;
        case EffectKind::shield: {
            if (to.wall > 0) break;
            to.shield = std::max(to.shield, amount());
            to.shield_ends = field.now + static_cast<int32_t>(effect.seconds * BatRule::kStepsPerSecond);
            field.cue({.kind = BattleCue::shield, .fighter = to.id, .other = by.id, .value = to.shield, .at = to.at});
            break;
        }
        case EffectKind::energy: gain_energy(field, to, operation.mAttVal * growth); break;
        case EffectKind::status: give_status(field, by, to, effect.link, growth); break;
        case EffectKind::dispel: lift_statuses(field, to, static_cast<int32_t>(operation.mAttVal)); break;
        case EffectKind::call: call_units(field, by, to, effect); break;
        case EffectKind::destroy:
            if (effect.seconds > 0) {
                to.ends = field.now + static_cast<int32_t>(effect.seconds * BatRule::kStepsPerSecond);
            } else {
                hurt(field, &by, to, to.hp + to.shield + 1);
            }
            break;
        case EffectKind::attribute:
            if (!BattleAttributes::keeps(operation.mPropID)) break;
            to.ready[operation.mPropID] =
                operation.exe_attr_method(to.ready[operation.mPropID], right_value(field, operation, by, to), growth);
            apply_statuses(field, to);
            break;
    }
}

void push_back(const BattleField& field, const Fighter& by, Fighter& to, float distance) {
    if (distance == 0 || to.fixed || to.has(BOF_BOSS) || to.now[PROP_ImmuneControl] > 0) return;
    const float up = by.side == OWN_SIDE ? 1.f : -1.f;  // away from the castle that is defended
    const float y = to.at.y + up * distance;
    if (field.ground.free(to.at.x, y))
        to.at.y = std::clamp(y, field.sides[OWN_SIDE].castle_y, field.sides[FOE_SIDE].move_y);
}

void reach(BattleField& field, Fighter& by, const SkillPlan& skill, Fighter& to) {
    if (!to.fights()) return;
    apply_effects(field, by, to, skill.first_effect, skill.effects, skill.growth);
    if (to.fights()) push_back(field, by, to, skill.push);
}

/// Everybody of a side that the area holds. They are noted first, because a blow may call or remove fighters.
template <class Test>
void reach_all(BattleField& field, Fighter& by, const SkillPlan& skill, uint8_t side, Test inside) {
    std::array<int32_t, BatRule::kFighters> reached;
    size_t count = 0;
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        if (fighter.side == side && fighter.fights() && inside(fighter)) reached[count++] = fighter.id;
    }
    for (size_t i = 0; i < count; ++i) {
        if (Fighter* to = field.find(reached[i])) reach(field, by, skill, *to);
    }
}

bool for_friends(SkillAim aim) { return aim >= SkillAim::self; }

void land(BattleField& field, BattleShot& shot) {
    Fighter* by = field.find(shot.from);
    if (!by) return;
    const SkillPlan& skill = field.book.skill_plan(shot.plan);
    Fighter* target = field.find(shot.target);
    if (target && !target->fights()) target = nullptr;
    // A spell with several hits stays where it fell; everything else finds its target wherever that went.
    if (target && skill.hits == 1) shot.aim = place_of(field, *target, *by);
    const uint8_t side = target ? target->side : for_friends(skill.aim) ? by->side : other_side(by->side);
    const bool castle = target && field.plan(*target).kind == OBJT_TOWER;
    if (skill.when != SkillWhen::attack || skill.shape != SkillShape::one) {
        field.cue({.kind = BattleCue::land,
                   .fighter = by->id,
                   .other = shot.target,
                   .skill = skill.id,
                   .value = skill.size,
                   .at = shot.aim});
    }
    switch (skill.shape) {
        case SkillShape::one:
            if (target) reach(field, *by, skill, *target);
            break;
        case SkillShape::circle:
            reach_all(field, *by, skill, side, [&](const Fighter& to) {
                if (castle) return to.id == target->id;
                const float dx = to.at.x - shot.aim.x, dy = to.at.y - shot.aim.y, wide = skill.size + to.radius;
                return to.id != field.sides[side].castle && dx * dx + dy * dy <= wide * wide;
            });
            break;
        case SkillShape::line: {
            const float dx = shot.aim.x - shot.start.x, dy = shot.aim.y - shot.start.y;
            const float length = std::max(std::sqrt(dx * dx + dy * dy), 1.f);
            reach_all(field, *by, skill, side, [&](const Fighter& to) {
                const float x = to.at.x - shot.start.x, y = to.at.y - shot.start.y;
                const float along = (x * dx + y * dy) / length, across = std::abs(x * dy - y * dx) / length;
                return to.id != field.sides[side].castle && along > 0 && along <= std::max(skill.reach, length) &&
                       across <= skill.size + to.radius;
            });
            break;
        }
        case SkillShape::all: reach_all(field, *by, skill, side, [](const Fighter&) { return true; }); break;
    }
}

}  // namespace

double right_value(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to) {
    if (operation.mDTfrm == DTF_NONE || operation.mMethod == MTHD_REPLACE) return 1;
    const BattleSide& side = field.sides[by.side];
    switch (operation.mDTfrm) {
        case DTF_tgAttrNow: return to.now[operation.mPropID];
        case DTF_tgAttrZS:
        case DTF_tgAttrB: return to.ready[operation.mPropID];
        case DTF_tgAttrG: return field.plan(to).base[operation.mPropID];
        case DTF_myAttNow: return by.now[PROP_Attack];
        case DTF_myCrrMaxHP: return by.now[PROP_MaxHP];
        case DTF_myCrrArmor: return by.now[PROP_Armor];
        case DTF_myCrrMaxMP: return by.now[PROP_MaxMP];
        case DTF_tgCrrMaxHP: return to.now[PROP_MaxHP];
        case DTF_tgCrrMaxMP: return to.now[PROP_MaxMP];
        case DTF_tgCrrAtt: return to.now[PROP_Attack];
        case DTF_tgCrrArmor: return to.now[PROP_Armor];
        case DTF_countKills: return side.kills;
        case DTF_countBtTime: return field.now * BatRule::kStep;
        case DTF_myDmgNow:
        case DTF_myBeDmgNow:
        case DTF_countWins:
        case DTF_countOnline:
        case DTF_countItems: return 0;
        default: break;
    }
    if (operation.mDTfrm >= DTF_countRace1 && operation.mDTfrm <= DTF_countRace6)
        return side.races[static_cast<size_t>(operation.mDTfrm - DTF_countRace1 + 1)];
    if (operation.mDTfrm >= DTF_countJob1 && operation.mDTfrm <= DTF_countJob4)
        return side.jobs[static_cast<size_t>(operation.mDTfrm - DTF_countJob1 + 1)];
    return 1;
}

int called_by(const BattleField& field, const Fighter& master) {
    int count = 0;
    for (int32_t i = 0; i < field.used; ++i) {
        const Fighter& fighter = field.fighters[static_cast<size_t>(i)];
        count += fighter.master == master.id && fighter.fights();
    }
    return count;
}

void apply_effects(BattleField& field, Fighter& by, Fighter& to, int first, int count, float growth) {
    double taken = 0;
    for (int i = first; i < first + count && to.fights(); ++i)
        apply_effect(field, by, to, field.book.effect(i), growth, taken);
}

void hurt(BattleField& field, Fighter* by, Fighter& to, double amount) {
    if (!to.fights() || !(amount > 0)) return;
    to.hurt = field.now;
    if (to.shield > 0) {
        const double kept = std::min(to.shield, amount);
        to.shield -= kept;
        amount -= kept;
    }
    const bool was_strong = health_share(to) >= BatRule::kWeakBelow;
    if (to.side == FOE_SIDE) field.monster_damage += std::min(amount, to.hp);
    if (to.has(BOF_BOSS)) field.boss_damage += std::min(amount, to.hp);
    to.hp -= amount;
    gain_energy(field, to, to.now[PROP_ResMPInj]);
    if (to.hp > 0) {
        if (to.skill_count > 0) fire(field, to, SkillWhen::hurt, by);
        if (was_strong && health_share(to) < BatRule::kWeakBelow) fire(field, to, SkillWhen::low, by);
        return;
    }
    if (field.sides[to.side].keeps && to.id == field.sides[to.side].castle) {
        to.hp = 1;
        return;
    }
    to.hp = 0;
    fire(field, to, SkillWhen::death, by);
    to.state = FighterState::fallen;
    to.ends = field.now + BatRule::kFall;
    field.cue({.kind = BattleCue::fall, .fighter = to.id, .other = by ? by->id : 0, .at = to.at});
    if (field.tower && to.side == FOE_SIDE) field.tower_news.push_back({field.plan(to).reward, 0});
    if (!by || by->side == to.side) return;
    ++field.sides[by->side].kills;
    if (BattleRecord* record = field.record(*by)) ++record->kills;
    gain_energy(field, *by, by->now[PROP_ResMPKill]);
    fire(field, *by, SkillWhen::kill, &to);
}

void heal(BattleField& field, Fighter* by, Fighter& to, double amount) {
    if (!to.fights() || !(amount > 0)) return;
    amount *= changed_by((by ? by->now[PROP_TreatAdd] : 0) + to.now[PROP_BeTreatAdd]);
    if (field.players) amount *= BatRule::kPlayersHeal;
    const double given = std::min(amount, to.max_hp() - to.hp);
    if (given <= 0) return;
    to.hp += given;
    if (BattleRecord* record = by ? field.record(*by) : nullptr) record->healing += given;
    field.cue({.kind = BattleCue::heal,
               .fighter = to.id,
               .other = by ? by->id : 0,
               .skill = given > 0.01 * to.max_hp() ? 1 : 0,
               .value = given,
               .at = to.at});
}

void gain_energy(BattleField& field, Fighter& fighter, double amount) {
    if (fighter.active.plan < 0 || amount == 0) return;
    const double most = fighter.now[PROP_MaxMP];
    const double before = fighter.energy;
    fighter.energy = std::clamp(before + amount * (amount > 0 ? 1 + fighter.now[PROP_ResMPAdd] : 1), 0.0, most);
    if (fighter.energy != before && fighter.wall)
        field.cue({.kind = BattleCue::energy, .fighter = fighter.id, .value = fighter.energy});
}

void fire(BattleField& field, Fighter& by, SkillWhen when, Fighter* target) {
    for (size_t i = 0; i < by.skill_count; ++i) {
        SkillOn& on = by.skills[i];
        const SkillPlan& skill = field.book.skill_plan(on.plan);
        if (skill.when != when || on.ready > field.now || on.spent) continue;
        if (skill.chance < 100 && field.random.fraction() * 100 >= skill.chance) continue;
        if (skill.cool_down > 0) {
            on.ready = field.now + skill.cool_down;
        } else if (when == SkillWhen::low || when == SkillWhen::death || when == SkillWhen::start) {
            on.spent = true;
        }
        strike(field, by, on.plan, target, target ? target->at : by.at);
    }
}

void strike(BattleField& field, Fighter& by, int16_t plan, Fighter* target, BattlePoint at) {
    const SkillPlan& skill = field.book.skill_plan(plan);
    if (skill.own_effects > 0) {
        // What a wall hero does for itself it does for the wall.
        apply_effects(field, by, by, skill.first_own, skill.own_effects, skill.growth);
        Fighter& body = body_of(field, by);
        if (&body != &by) apply_effects(field, by, body, skill.first_own, skill.own_effects, skill.growth);
    }
    if (field.shots.size() == field.shots.capacity()) return;
    float seconds = 0;
    if (skill.speed > 0) {
        const float dx = at.x - by.at.x, dy = at.y - by.at.y;
        seconds = std::min(std::sqrt(dx * dx + dy * dy) / skill.speed, BatRule::kMostFlight);
    }
    const int32_t starts = field.now + BatRule::kSwing;
    const int32_t lands = starts + static_cast<int32_t>(seconds * BatRule::kStepsPerSecond);
    field.shots.push_back({.from = by.id,
                           .target = target ? target->id : 0,
                           .starts = starts,
                           .lands = lands,
                           .start = by.at,
                           .aim = at,
                           .plan = plan,
                           .hits = skill.hits,
                           .cast = field.casting});
    if (skill.speed > 0) {
        field.cue({.kind = BattleCue::shoot,
                   .fighter = by.id,
                   .other = target ? target->id : 0,
                   .skill = skill.id,
                   .at = at,
                   .seconds = static_cast<float>((lands - field.now) * BatRule::kStep)});
    }
}

void land_shots(BattleField& field) {
    // Those struck while others land come behind, and none of them lands in this step.
    size_t kept = 0;
    for (size_t i = 0; i < field.shots.size(); ++i) {
        BattleShot shot = field.shots[i];
        if (shot.lands <= field.now) {
            field.casting = shot.cast;
            land(field, shot);
            field.casting = 0;
            if (--shot.hits <= 0) continue;
            shot.lands = field.now + field.book.skill_plan(shot.plan).gap;
        }
        field.shots[kept++] = shot;
    }
    field.shots.resize(kept);
}
