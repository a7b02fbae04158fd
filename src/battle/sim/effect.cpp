// What the operations of a skill or a status do to whom they reach.

#include <algorithm>

#include "battle/sim/field.h"

namespace {

template <class Test>
int count_fighters(const BattleField& field, Test counts) {
    const auto first = field.fighters.begin();
    return static_cast<int>(std::count_if(first, first + field.used,
                                          [&](const Fighter& fighter) { return fighter.fights() && counts(fighter); }));
}

/// Called units are as strong as their master, in the proportions of their own row.
void strengthen_called(BattleField& field, const Fighter& by, Fighter& called) {
    const double more = std::max(1 + by.now[PROP_SummTimeAdd], 0.0);
    field.loadout(called).strength = more * by.ready[PROP_Attack] / std::max(field.plan(by).base[PROP_Attack], 1.0);
    work_out_attributes(field, called);
    if (field.loadout(by).call_plan < 0) return;
    // Who takes their place has the strength that its caller was given for it.
    for (const int32_t property : BattleAttributes::kGrowing) called.ready.set(property, more * by.ready[property]);
    apply_statuses(field, called);
}

/// Whoever comes to help the wall comes beside a foe, and waits for the next one in the way, before the towers.
BattlePoint post_of_called(const BattleField& field, BattlePoint at) {
    const float wall = field.sides[OWN_SIDE].castle_y;
    return {within(at.x, 320.f, BatRule::kWidth - 320), within(at.y, wall + 280, wall + 600)};
}

void call_units(BattleField& field, Fighter& by, BattlePoint at, const SkillEffect& effect) {
    const Loadout& master = field.loadout(by);
    const int32_t stays = effect.steps > 0 ? effect.steps + steps_of(by.now[PROP_SurTime]) : 0;
    for (int i = stays > 0 ? 0 : called_by(field, by); i < calls_of(by, effect.count); ++i) {
        Fighter* called = add_fighter(field, master.call_plan >= 0 ? master.call_plan : effect.link, by.side);
        if (!called) return;
        const BattlePoint offset = static_cast<size_t>(i) < master.call_places.size()
                                       ? master.call_places[static_cast<size_t>(i)]
                                       : BattlePoint{static_cast<float>((i + 1) / 2 * (i % 2 ? 60 : -60)), 0};
        const auto beside = [&](BattlePoint place) {
            return BattlePoint{within(place.x + master.call_offset.x + offset.x, 30.f, BatRule::kWidth - 30),
                               place.y + master.call_offset.y + offset.y};
        };
        called->at = beside(at);
        called->master = by.id;
        called->marches = by.marches || (by.wall > 0 && field.marching);
        called->home = called->marches ? called->at
                       : by.wall       ? post_of_called(field, called->at)
                                       : beside(by.home);  // where their master stands, or a barracks gathers them
        called->route = by.route;
        called->leg = by.leg;
        called->record = by.record;
        called->flag(BOF_CALL, true);
        if (stays > 0) called->ends = field.now + stays;
        strengthen_called(field, by, *called);
        let_in(field, *called, by.id);
    }
}

/// By how much an operation changes a value that is no attribute.
double change_of(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to,
                 double value, float growth) {
    return operation.exe_attr_method(value, right_value(field, operation, by, to), growth) - value;
}

void apply_effect(BattleField& field, Fighter& by, Fighter& to, const SkillEffect& effect, float growth) {
    const JXAttrExe& operation = effect.operation;
    const auto amount = [&] { return amount_of(field, operation, by, to, growth); };
    // These two are for the caster, so they also happen when the blow before them has killed.
    if (effect.kind == EffectKind::drain) return heal(field, &by, body_of(field, by), amount());
    if (effect.kind == EffectKind::call) return call_units(field, by, by.wall ? to.at : by.at, effect);
    if (!to.fights()) return;

    switch (effect.kind) {
        case EffectKind::damage: return deal(field, by, to, operation, growth);
        case EffectKind::heal: return heal(field, &by, to, amount());
        case EffectKind::shield: return shield(field, by, to, amount(), effect.steps);
        case EffectKind::energy: return gain_energy(field, to, change_of(field, operation, by, to, to.energy, growth));
        case EffectKind::life: {
            const double change = change_of(field, operation, by, to, to.hp, growth);
            hurt(field, &by, to, -change);
            return heal(field, &by, to, change);
        }
        case EffectKind::status:
            if (field.happens(effect.chance)) give_status(field, by, to, effect.link, growth);
            return;
        case EffectKind::dispel: return lift_statuses(field, to, whole_of(operation.mAttVal));
        case EffectKind::destroy:
            if (effect.steps > 0) {
                to.ends = field.now + effect.steps;
            } else if (&by == &to) {
                fall(field, to, nullptr);
            } else {
                hurt(field, &by, to, 2 * (to.hp + to.shield));
            }
            return;
        default:
            to.ready.apply(operation, right_value(field, operation, by, to), growth);
            return apply_statuses(field, to);
    }
}

bool protects(const BattleField& field, const SkillEffect& effect) {
    if (effect.kind == EffectKind::status)
        return effect.link >= 0 && field.book.status_plan(effect.link).profit == STATUS_BUFF;
    return effect.kind == EffectKind::heal || effect.kind == EffectKind::shield;
}

/// A battle knows nothing of the player's account: his wins, hours online and items are 0 here.
double counted(const BattleField& field, const JXAttrExe& operation, const Fighter& by) {
    const BattleSide& side = field.sides[by.side];
    const int32_t source = operation.mDTfrm;
    if (source == DTF_countKills) return side.kills;
    if (source == DTF_countBtTime) return field.now * BatRule::kStep;
    if (source == DTF_countCalls) {
        return count_fighters(field, [&](const Fighter& one) {
            const bool of_kind = operation.mArgA == 0 || field.plan(one).unit == operation.mArgA;
            return one.side == by.side && one.has(BOF_CALL) && of_kind;
        });
    }
    if (source >= DTF_countRace1 && source <= DTF_countRace6)
        return side.races[static_cast<size_t>(source - DTF_countRace1 + 1)];
    if (source >= DTF_countJob1 && source <= DTF_countJob4)
        return side.jobs[static_cast<size_t>(source - DTF_countJob1 + 1)];
    return 0;
}

}  // namespace

double right_value(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to) {
    const auto [of, property] = operation.second_value();
    switch (of) {
        case ValueOf::Target:
        case ValueOf::Struck: return to.now[property];
        case ValueOf::TargetReady: return to.ready[property];
        case ValueOf::TargetGrown: return field.loadout(to).grown[property];
        case ValueOf::Giver: return by.now[property];
        case ValueOf::Dealt: return by.dealt;
        case ValueOf::Taken: return by.taken;
        case ValueOf::Counted: return counted(field, operation, by);
        case ValueOf::Nobody: break;
    }
    return 1;
}

double amount_of(const BattleField& field, const JXAttrExe& operation, const Fighter& by, const Fighter& to,
                 float growth) {
    // Damage has grown with the skill already; a share of it stays that share.
    if (operation.mDTfrm == DTF_myDmgNow) growth = 1;
    const double amount = operation.mAttVal * growth * right_value(field, operation, by, to);
    return operation.mMaxVal > 0 ? std::min(amount, operation.mMaxVal * growth) : amount;
}

int calls_of(const Fighter& master, int count) {
    return count + whole_of(within(master.now[PROP_SummNumAdd], -30., 30.));
}

int called_by(const BattleField& field, const Fighter& master) {
    return count_fighters(field, [&](const Fighter& one) { return one.master == master.id; });
}

void apply_effects(BattleField& field, Fighter& by, Fighter& to, EffectRange effects, float growth) {
    for (const SkillEffect& effect : field.book.effects(effects)) apply_effect(field, by, to, effect, growth);
}

void apply_own_effects(BattleField& field, Fighter& by, EffectRange effects, float growth) {
    Fighter& body = body_of(field, by);
    for (const SkillEffect& effect : field.book.effects(effects)) {
        apply_effect(field, by, by, effect, growth);
        if (&body != &by && protects(field, effect)) apply_effect(field, by, body, effect, growth);
    }
}
