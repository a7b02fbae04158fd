// Life and energy: what a blow takes, and what gives it back.

#include <algorithm>

#include "battle/sim/field.h"

namespace {

/// What "so much more" and "so much less" make of an amount. Neither turns it into nothing.
double more(double share) { return std::max(1 + share, BatRule::kLeastShare); }
double less(double share) { return more(-share); }

/// The attributes that speak of one kind of damage only.
struct DamageKind {
    int32_t adds = 0, reduces = 0, immune = 0;
};

DamageKind kind_of(int32_t property) {
    switch (property) {
        case PROP_ComDmg: return {PROP_ComDmgAdd, PROP_ComDmgRedu, PROP_ImmuneComAtt};
        case PROP_SkillDmg: return {PROP_SkillDmgAdd, PROP_SkillDmgRedu, PROP_ImmuneSkillDmg};
        case PROP_SiegeDmg: return {PROP_SiegeDmgAdd, PROP_SiegeDmgRedu, PROP_ImmuneSiegeDmg};
        default: return {};
    }
}

/// What happens now is the doing of its last active skill.
bool comes_from_cast(const BattleField& field, const Fighter& by) {
    return field.casting > 0 && field.casting == by.cast;
}

bool is_weak(const Fighter& fighter) { return fighter.health() < BatRule::kWeakBelow; }

/// Armour is measured against the stronger of both, so that many small blows aren't lost on it.
double through_armour(const BattleField& field, const Fighter& by, const Fighter& to) {
    const double attack = std::max({by.now[PROP_Attack], to.ready[PROP_Attack], 1.0});
    double armour = std::max(to.now[PROP_Armor] - by.now[PROP_ArmorB], 0.0);
    if (field.plan(by).damage == DAM_AP) armour *= field.plan(to).magic_share;
    return attack / (attack + armour);
}

double additions(BattleField& field, Fighter& by, const Fighter& to, DamageKind kind) {
    const FighterPlan& attacker = field.plan(by);
    double sum = by.now[PROP_DmgAdd] + by.now[kind.adds];
    if (attacker.counters > 0 && attacker.counters == field.plan(to).race) sum += BatRule::kRaceCounter;
    if (is_weak(to)) sum += by.now[PROP_AkillAdd];
    if (by.now[PROP_BkillAdd] != 0 && is_weak(body_of(field, by))) sum += by.now[PROP_BkillAdd];
    return field.players ? sum + by.now[PROP_PVPDmgAdd] : sum;
}

double reductions(const BattleField& field, const Fighter& to, DamageKind kind) {
    return to.now[PROP_DmgRedu] + to.now[kind.reduces] + (field.players ? to.now[PROP_PVPDmgRedu] : 0);
}

/// What the kind of battle makes of a blow.
double circumstances(const BattleField& field, const Fighter& by) {
    double factor = field.players ? BatRule::kPlayers : 1;
    if (field.now > field.tired) factor *= 1 + (field.now - field.tired) * BatRule::kStep * BatRule::kTiring;
    const FighterPlan& attacker = field.plan(by);
    const bool favoured = by.side == OWN_SIDE && attacker.kind == OBJT_HERO && attacker.race == field.favoured.race;
    return favoured ? factor * more(field.favoured.percent / 100) : factor;
}

struct Blow {
    double amount = 0;
    bool critical = false, missed = false;
};

/// The whole damage formula; the design note has it in one line.
Blow work_out_blow(BattleField& field, Fighter& by, const Fighter& to, const JXAttrExe& operation, float growth) {
    const DamageKind kind = kind_of(operation.mPropID);
    const double miss = std::min((to.now[PROP_DogV] - by.now[PROP_HitV]) / BatRule::kRating, BatRule::kMissMost);
    if (operation.mPropID == PROP_ComDmg && field.happens(miss)) return {.missed = true};

    double amount = amount_of(field, operation, by, to, growth);
    if (operation.mPropID != PROP_RealDmg) amount *= through_armour(field, by, to);
    if (is_weak(to)) amount *= more(operation.mArgB / 100.0);
    amount *= more(additions(field, by, to, kind)) * less(reductions(field, to, kind)) * circumstances(field, by);
    amount *= 1 + BatRule::kSpread * (2 * field.random.fraction() - 1);

    const double chance = by.now[PROP_CriticalV] / 100 - to.now[PROP_CriticalB] / BatRule::kRating;
    const bool critical = field.happens(std::min(chance, BatRule::kCritMost));
    if (critical) amount *= 1 + std::max(BatRule::kCritDamage + by.now[PROP_CriticalD] - to.now[PROP_CriticalR], 0.0);
    return {within(amount, 0.0, BatRule::kMost), critical};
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

/// Thorns answer those who come to blows, not spells.
void rebound(BattleField& field, Fighter& by, Fighter& to, int32_t property, double amount) {
    if (to.now[PROP_ReboundAdd] <= 0 || (property != PROP_ComDmg && property != PROP_SiegeDmg)) return;
    if (to.now[PROP_ReboundChance] > 0 && !field.happens(to.now[PROP_ReboundChance])) return;
    count_damage(field, to, PROP_RealDmg, hurt(field, &to, by, amount * to.now[PROP_ReboundAdd]));
}

void kill(BattleField& field, Fighter* by, Fighter& to) {
    fire(field, to, SkillWhen::death, by);
    fall(field, to, by);
    if (to.side == FOE_SIDE) {
        field.bosses_fallen += to.has(BOF_BOSS);
        if (field.tower) field.tell({.reward = field.plan(to).reward});
    }
    if (!by || by->side == to.side) return;
    ++field.sides[by->side].kills;
    if (BattleRecord* record = field.record(*by)) ++record->kills;
    if (!by->fights()) return;
    gain_energy(field, *by, by->now[PROP_ResMPKill]);
    fire(field, *by, SkillWhen::kill, &to);
}

}  // namespace

Fighter& body_of(BattleField& field, Fighter& fighter) {
    Fighter* castle = fighter.out_of_reach() ? field.find(field.sides[fighter.side].castle) : nullptr;
    return castle ? *castle : fighter;
}

void deal(BattleField& field, Fighter& by, Fighter& to, const JXAttrExe& operation, float growth) {
    const int32_t property = operation.mPropID;
    const bool immune = to.invincible() || to.now[kind_of(property).immune] > 0;
    const Blow blow = immune ? Blow{} : work_out_blow(field, by, to, operation, growth);
    by.dealt = 0;
    if (immune) return;
    field.cue({.kind = blow.missed     ? BattleCue::miss
                       : blow.critical ? BattleCue::crit
                                       : BattleCue::hit,
               .fighter = to.id,
               .other = by.id,
               .skill = property == PROP_ComDmg ? 0 : 1,
               .value = blow.amount,
               .at = place_of(field, to, by)});
    if (blow.missed) return;

    by.dealt = hurt(field, &by, to, blow.amount);
    count_damage(field, by, property, by.dealt);
    if (comes_from_cast(field, by)) {
        by.cast_damage += blow.amount;         // as its numbers fly up, whatever the victim had left
        if (by.by_hand) interrupt(field, to);  // only the player sees when it is time
    }
    if (by.now[PROP_BloodAdd] > 0) heal(field, &by, body_of(field, by), by.dealt * by.now[PROP_BloodAdd]);
    rebound(field, by, to, property, blow.amount);
}

double hurt(BattleField& field, Fighter* by, Fighter& to, double amount) {
    if (!to.fights() || to.invincible() || !(amount > 0)) return 0;
    const double shielded = std::min(to.shield, amount);
    const bool lasts = field.sides[to.side].keeps && field.is_castle(to);
    const bool was_weak = is_weak(to);
    const double taken = within(amount - shielded, 0.0, lasts ? to.hp - 1 : to.hp);
    to.shield -= shielded;
    to.hp -= taken;
    to.taken = taken;
    to.hurt = field.now;
    if (to.side == FOE_SIDE) {
        field.monster_damage += taken;
        if (to.has(BOF_BOSS)) field.boss_damage += taken;
    }
    if (to.hp <= 0) {
        kill(field, by, to);
        return taken;
    }
    gain_energy(field, to, to.now[PROP_ResMPInj]);
    fire(field, to, SkillWhen::hurt, by);
    if (!was_weak && is_weak(to)) fire(field, to, SkillWhen::low, by);
    return taken;
}

void fall(BattleField& field, Fighter& fighter, const Fighter* by) {
    fighter.state = FighterState::fallen;
    fighter.ends = field.now + BatRule::kFall;
    fighter.step = {};
    field.cue({.kind = BattleCue::fall, .fighter = fighter.id, .other = by ? by->id : 0, .at = fighter.at});
}

void heal(BattleField& field, Fighter* by, Fighter& to, double amount) {
    if (!to.fights() || !(amount > 0)) return;
    amount *= more((by ? by->now[PROP_TreatAdd] : 0) + to.now[PROP_BeTreatAdd]);
    if (field.players) amount *= BatRule::kPlayersHeal;
    const double given = std::min(amount, to.max_hp() - to.hp);
    if (given <= 0) return;
    to.hp += given;
    if (BattleRecord* record = by ? field.record(*by) : nullptr) record->healing += given;
    if (by && comes_from_cast(field, *by)) by->cast_care += given;
    field.cue({.kind = BattleCue::heal,
               .fighter = to.id,
               .other = by ? by->id : 0,
               .skill = given > 0.01 * to.max_hp() ? 1 : 0,
               .value = given,
               .at = to.at});
}

void shield(BattleField& field, Fighter& by, Fighter& to, double amount, int32_t steps) {
    if (to.out_of_reach() || !(amount > 0)) return;
    if (field.players) amount *= BatRule::kPlayersHeal;
    if (comes_from_cast(field, by)) by.cast_care += amount;
    // Several add up, though not to more than a second life.
    to.shield = within(to.shield + amount, 0.0, std::max({to.max_hp(), to.shield, std::min(amount, BatRule::kMost)}));
    to.shield_ends = std::max(to.shield_ends, field.now + steps);
    field.cue({.kind = BattleCue::shield, .fighter = to.id, .other = by.id, .value = to.shield, .at = to.at});
}

void gain_energy(BattleField& field, Fighter& fighter, double amount) {
    if (fighter.active.plan < 0 || amount == 0) return;
    const double before = fighter.energy;
    if (amount > 0) amount *= more(fighter.now[PROP_ResMPAdd]);
    fighter.energy = within(before + amount, 0.0, fighter.max_energy());
    if (fighter.energy > before && fighter.has(BOF_MP_INF))
        field.cue({.kind = BattleCue::energy, .fighter = fighter.id, .value = fighter.energy - before});
}
