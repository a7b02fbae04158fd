// Statuses: what clings to a fighter for a while.

#include <algorithm>

#include "battle/sim/field.h"

namespace {

bool immune(const Fighter& fighter, const StatusPlan& status) {
    if (status.profit == STATUS_DEBUFF && fighter.now[PROP_ImmuneDebuff] > 0) return true;
    if (status.profit == STATUS_BUFF && fighter.now[PROP_ImmuneBuff] > 0) return true;
    if (status.control && fighter.now[PROP_ImmuneControl] > 0) return true;
    return fighter.now.immune_to(status.id);
}

int32_t lasts(const Fighter& by, const Fighter& to, const StatusPlan& status) {
    double steps = status.steps;
    if (status.profit == STATUS_BUFF) steps *= 1 + by.now[PROP_BuffTimeAdd];
    if (status.profit == STATUS_DEBUFF) steps *= std::max(1 - to.now[PROP_DebuffTimeAdd], BatRule::kLeastShare);
    if (status.control && to.has(BOF_BOSS)) steps *= BatRule::kBossHeld;
    return std::max(steps_of(steps * BatRule::kStep), 1);
}

void take_off(Fighter& fighter, size_t index) {
    for (size_t i = index + 1; i < fighter.status_count; ++i) fighter.statuses[i - 1] = fighter.statuses[i];
    --fighter.status_count;
}

void follow_up(BattleField& field, int32_t giver, StatusSkills skills, Fighter& bearer) {
    const auto use = [&](Fighter* by, int16_t skill) {
        if (!by || skill < 0) return;
        if (field.book.skill_plan(skill).aim == SkillAim::wall) return void(use_skill(field, *by, skill));
        strike_own(field, *by, skill);
        strike(field, *by, skill, &bearer);
    };
    use(field.find(giver), skills.givers);
    use(&bearer, skills.bearers);
}

template <class Test>
void cut_short(BattleField& field, Fighter& from, Test goes) {
    const uint8_t before = from.status_count;
    for (size_t i = from.status_count; i-- > 0;) {
        const StatusOn on = from.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        if (!goes(status)) continue;
        take_off(from, i);
        follow_up(field, on.from, status.when_cut, from);
    }
    if (before != from.status_count) apply_statuses(field, from);
}

/// Of one class a fighter bears only the highest level. False when that isn't the new one.
bool outranks_its_class(BattleField& field, Fighter& to, const StatusPlan& status) {
    const auto rival = [&](const StatusPlan& other) { return other.kind == status.kind && other.id != status.id; };
    for (size_t i = 0; i < to.status_count; ++i) {
        const StatusPlan& other = field.book.status_plan(to.statuses[i].plan);
        if (rival(other) && other.level > status.level) return false;
    }
    cut_short(field, to, rival);
    return true;
}

/// The copy that a new one has to replace: the one that ends first. None while there is room for another.
StatusOn* copy_to_replace(const BattleField& field, const Fighter& by, Fighter& to, const StatusPlan& status) {
    int copies = 0;
    StatusOn* first = nullptr;
    for (size_t i = 0; i < to.status_count; ++i) {
        StatusOn& on = to.statuses[i];
        if (field.book.status_plan(on.plan).id != status.id || (status.from_each && on.from != by.id)) continue;
        ++copies;
        if (!first || on.ends < first->ends) first = &on;
    }
    return copies >= status.copies || to.status_count == Fighter::kStatuses ? first : nullptr;
}

/// One effect of a status that works again and again. It draws on who gave it, and goes out after them.
void tick(BattleField& field, Fighter& fighter, StatusOn& on) {
    const StatusPlan& status = field.book.status_plan(on.plan);
    Fighter* by = field.find(on.from);
    on.next += status.every;
    if (!by || ++on.times == status.times) on.ends = field.now;
    if (!by) return;
    field.casting = on.cast;
    apply_effects(field, *by, fighter, status.effects, on.growth);
    field.casting = 0;
}

}  // namespace

void give_status(BattleField& field, Fighter& by, Fighter& to, int16_t index, float growth) {
    if (index < 0 || !to.fights()) return;
    const StatusPlan& status = field.book.status_plan(index);
    if (immune(to, status) || (status.kind > 0 && !outranks_its_class(field, to, status))) return;
    to.status_due = 0;
    StatusOn on{.plan = index,
                .ends = status.steps > 0 ? field.now + lasts(by, to, status) : 0,
                .next = field.now + status.every,
                .from = by.id,
                .growth = growth,
                .cast = field.casting};

    if (StatusOn* old = copy_to_replace(field, by, to, status)) {
        // One more of the same only lasts longer, and a weaker one not even that.
        if (growth < old->growth) return;
        const bool changes = growth != old->growth || by.id != old->from;
        on.ends = std::max(on.ends, old->ends);
        on.next = old->next;
        *old = on;
        if (changes) apply_statuses(field, to);
        return;
    }
    if (to.status_count == Fighter::kStatuses) take_off(to, 0);
    to.statuses[to.status_count++] = on;
    apply_statuses(field, to);
    field.cue({.kind = BattleCue::status, .fighter = to.id, .other = by.id, .skill = status.id, .at = to.at});
    follow_up(field, by.id, status.when_given, to);
}

void lift_statuses(BattleField& field, Fighter& from, int32_t which) {
    cut_short(field, from, [&](const StatusPlan& status) { return status.id == which || status.profit == which; });
}

bool prepares_blow(const BattleField& field, const Fighter& fighter) {
    return std::any_of(fighter.statuses.begin(), fighter.statuses.begin() + fighter.status_count,
                       [&](const StatusOn& on) { return field.book.status_plan(on.plan).prepares(); });
}

void interrupt(BattleField& field, Fighter& fighter) {
    if (!fighter.fights() || !prepares_blow(field, fighter)) return;
    cut_short(field, fighter, [](const StatusPlan& status) { return status.prepares(); });
    field.cue({.kind = BattleCue::interrupt, .fighter = fighter.id, .at = fighter.at});
}

void lift_statuses_of(BattleField& field, Fighter& from, int32_t giver) {
    for (size_t i = from.status_count; i-- > 0;) {
        if (giver == 0 || from.statuses[i].from == giver) take_off(from, i);
    }
    apply_statuses(field, from);
}

void run_statuses(BattleField& field, Fighter& fighter) {
    for (size_t i = fighter.status_count; i-- > 0 && fighter.fights();) {
        if (i >= fighter.status_count) continue;  // an effect took some away
        StatusOn& on = fighter.statuses[i];
        if (field.now >= on.next && field.book.status_plan(on.plan).every > 0) tick(field, fighter, on);
    }
    const uint8_t before = fighter.status_count;
    fighter.status_due = INT32_MAX;
    for (size_t i = before; i-- > 0 && fighter.fights();) {
        const StatusOn on = fighter.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        const int32_t ends = on.ends > 0 ? on.ends : INT32_MAX;
        if (field.now < ends) {
            fighter.status_due = std::min({fighter.status_due, ends, status.every > 0 ? on.next : ends});
        } else {
            take_off(fighter, i);
            follow_up(field, on.from, status.when_ended, fighter);
        }
    }
    if (before != fighter.status_count) apply_statuses(field, fighter);
}

void apply_statuses(BattleField& field, Fighter& fighter) {
    const double before = fighter.max_hp();
    fighter.now = fighter.ready;
    fighter.bound_to = 0;
    for (size_t i = 0; i < fighter.status_count; ++i) {
        const StatusOn& on = fighter.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        if (status.every > 0) continue;  // those strike again and again instead
        const Fighter* giver = field.find(on.from);
        for (const SkillEffect& effect : field.book.effects(status.effects)) {
            const JXAttrExe& operation = effect.operation;
            const double right = right_value(field, operation, giver ? *giver : fighter, fighter);
            fighter.now.apply(operation, right, operation.mPropID < PROP_CrrHP ? on.growth : 1);  // flags don't grow
            if (operation.mPropID == PROP_IsTaunted || operation.mPropID == PROP_IsCharmed) fighter.bound_to = on.from;
        }
    }
    // More life than usual is no wound, and less of it no cure.
    if (before > 0 && fighter.max_hp() != before) fighter.hp = fighter.hp / before * fighter.max_hp();
}
