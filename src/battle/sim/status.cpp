// Statuses: what clings to a fighter for a while.

#include <algorithm>

#include "battle/sim/field.h"

namespace {

bool immune(const Fighter& fighter, const StatusPlan& status) {
    if (status.profit == STATUS_DEBUFF && fighter.now[PROP_ImmuneDebuff] > 0) return true;
    if (status.profit == STATUS_BUFF && fighter.now[PROP_ImmuneBuff] > 0) return true;
    if (status.control && fighter.now[PROP_ImmuneControl] > 0) return true;
    return fighter.now[PROP_StausImmune] == status.id;
}

/// Bosses shake off what holds them in a third of the time.
int32_t lasts(const Fighter& by, const Fighter& to, const StatusPlan& status) {
    double steps = status.steps;
    if (status.profit == STATUS_BUFF) steps *= 1 + by.now[PROP_BuffTimeAdd];
    if (status.profit == STATUS_DEBUFF) steps /= 1 + std::max(to.now[PROP_DebuffTimeAdd], 0.0);
    if (status.control && to.has(BOF_BOSS)) steps /= 3;
    return std::max(static_cast<int32_t>(steps), 1);
}

void take_off(Fighter& fighter, size_t index) {
    for (size_t i = index + 1; i < fighter.status_count; ++i) fighter.statuses[i - 1] = fighter.statuses[i];
    --fighter.status_count;
}

/// What a status leaves behind when it goes comes from who gave it.
void follow_up(BattleField& field, const StatusOn& on, int16_t skill, Fighter& bearer) {
    Fighter* by = field.find(on.from);
    if (skill >= 0 && by) strike(field, *by, skill, &bearer, bearer.at);
}

}  // namespace

void give_status(BattleField& field, Fighter& by, Fighter& to, int16_t index, float growth) {
    if (index < 0 || !to.fights()) return;
    const StatusPlan& status = field.book.status_plan(index);
    if (immune(to, status)) return;
    const int32_t ends = status.steps > 0 ? field.now + lasts(by, to, status) : 0;

    int copies = 0;
    StatusOn* oldest = nullptr;
    for (size_t i = 0; i < to.status_count; ++i) {
        if (to.statuses[i].plan != index) continue;
        ++copies;
        if (!oldest) oldest = &to.statuses[i];
    }
    if (copies >= status.copies || (to.status_count == Fighter::kStatuses && oldest)) {
        // One more of the same only lasts longer.
        const bool changes = oldest->growth != growth || oldest->from != by.id;
        oldest->ends = std::max(oldest->ends, ends);
        oldest->from = by.id;
        oldest->growth = growth;
        oldest->cast = field.casting;
        oldest->times = 0;
        if (changes) apply_statuses(field, to);
        return;
    }
    if (to.status_count == Fighter::kStatuses) take_off(to, 0);
    to.statuses[to.status_count++] = {.plan = index,
                                      .ends = ends,
                                      .next = field.now + status.every,
                                      .from = by.id,
                                      .growth = growth,
                                      .cast = field.casting};
    apply_statuses(field, to);
    field.cue({.kind = BattleCue::status, .fighter = to.id, .other = by.id, .skill = status.id, .at = to.at});
}

void lift_statuses(BattleField& field, Fighter& from, int32_t which) {
    const uint8_t before = from.status_count;
    for (size_t i = from.status_count; i-- > 0;) {
        const StatusOn on = from.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        if (status.id != which && status.profit != which) continue;
        take_off(from, i);
        follow_up(field, on, status.cut_skill, from);
    }
    if (before != from.status_count) apply_statuses(field, from);
}

void lift_statuses_of(BattleField& field, Fighter& from, int32_t giver) {
    for (size_t i = from.status_count; i-- > 0;) {
        if (giver == 0 || from.statuses[i].from == giver) take_off(from, i);
    }
    apply_statuses(field, from);
}

void run_statuses(BattleField& field, Fighter& fighter) {
    bool changed = false;
    for (size_t i = fighter.status_count; i-- > 0;) {
        if (i >= fighter.status_count) continue;  // an effect took some away
        StatusOn& on = fighter.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        if (status.every > 0 && field.now >= on.next) {
            on.next += status.every;
            if (++on.times == status.times) on.ends = field.now;
            Fighter* by = field.find(on.from);
            field.casting = on.cast;
            apply_effects(field, by ? *by : fighter, fighter, status.first_effect, status.effects, on.growth);
            field.casting = 0;
            if (!fighter.fights()) return;
            if (i >= fighter.status_count) continue;
        }
        const StatusOn ended = fighter.statuses[i];
        if (ended.ends == 0 || field.now < ended.ends) continue;
        take_off(fighter, i);
        changed = true;
        follow_up(field, ended, field.book.status_plan(ended.plan).end_skill, fighter);
    }
    if (changed) apply_statuses(field, fighter);
}
