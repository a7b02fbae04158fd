// Who stands on the field, and how strong they are.

#include <algorithm>
#include <cmath>

#include "battle/sim/field.h"
#include "battle/sim/growth.h"

void Loadout::set(int32_t property, double value) {
    switch (property) {
        case PROP_CrrLvl: level = std::max(static_cast<int32_t>(value), 1); return;
        case PROP_Color: grade = static_cast<int32_t>(value); return;
        case PROP_WakeLv: wake = static_cast<int32_t>(value); return;
        case PROP_SlotIdx: slot = static_cast<int32_t>(value); return;
        case PROP_DbID: db_id = static_cast<int64_t>(value); return;
        case PROP_Power: power = value; return;
        case PROP_AutoLife: auto_life = value; return;
        case PROP_LifePer: life_share = value; return;
        case PROP_HpPer: health = std::clamp(value, 0.0, 1.0); return;
        case PROP_CallId: call = static_cast<int32_t>(value); return;
        default: break;
    }
    for (auto& [id, old] : properties) {
        if (id == property) {
            old = value;
            return;
        }
    }
    properties.emplace_back(property, value);
}

void Loadout::push(const std::string& name, std::string_view text) {
    const AttrOperations more = read_attr_operations(text);
    for (Group& group : groups) {
        if (group.name == name) {
            group.operations.list.insert(group.operations.list.end(), more.list.begin(), more.list.end());
            return;
        }
    }
    groups.push_back({name, more});
}

void Loadout::drop(const std::string& name) {
    std::erase_if(groups, [&](const Group& group) { return group.name == name; });
}

void learn(const BattleField& field, Fighter& fighter, int16_t skill) {
    if (skill < 0) return;
    if (field.book.skill_plan(skill).when == SkillWhen::active && fighter.active.plan < 0) {
        fighter.active.plan = skill;
    } else if (fighter.skill_count < Fighter::kSkills) {
        fighter.skills[fighter.skill_count++] = {.plan = skill};
    }
}

Fighter* add_fighter(BattleField& field, int16_t plan, uint8_t side) {
    if (plan < 0) return nullptr;
    for (int32_t place = 0; place < BatRule::kFighters; ++place) {
        Fighter& fighter = field.fighters[static_cast<size_t>(place)];
        if (fighter.state != FighterState::free) continue;
        fighter = {};
        field.loadouts[static_cast<size_t>(place)] = {};
        // The id holds the place, so finding a fighter costs nothing, and a serial number, so it is never used twice.
        fighter.id = ++field.serial * BatRule::kFighters + place;
        fighter.plan = plan;
        fighter.state = FighterState::made;
        fighter.side = side;
        fighter.flag(BOF_SELF, side == OWN_SIDE);
        const FighterPlan& row = field.plan(fighter);
        fighter.radius = row.radius;
        fighter.reach = row.reach;
        fighter.fixed =
            row.move == UMVT_FIXED || row.kind == OBJT_TOWER || row.kind == OBJT_BUILD || row.kind == OBJT_ARCHER;
        fighter.flag(BOF_BOSS, row.boss);
        for (const int16_t skill : row.skills) learn(field, fighter, skill);
        field.used = std::max(field.used, place + 1);
        ++field.alive;
        return &fighter;
    }
    return nullptr;
}

void remove_fighter(BattleField& field, Fighter& fighter) {
    if (fighter.state == FighterState::free) return;
    field.cue({.kind = BattleCue::leave, .fighter = fighter.id});
    fighter.state = FighterState::free;
    fighter.id = 0;
    --field.alive;
    while (field.used > 0 && field.fighters[static_cast<size_t>(field.used - 1)].state == FighterState::free)
        --field.used;
}

namespace {

void apply(const BattleField& field, Fighter& fighter, const JXAttrExe& operation, double growth = 1) {
    if (!BattleAttributes::keeps(operation.mPropID)) return;
    double& value = fighter.now[operation.mPropID];
    value = operation.exe_attr_method(value, right_value(field, operation, fighter, fighter), growth);
}

void apply_all(const BattleField& field, Fighter& fighter, const AttrOperations& operations) {
    for (const JXAttrExe& operation : operations.list) apply(field, fighter, operation);
}

/// Skills that work by themselves are part of what a unit is.
void apply_passives(const BattleField& field, Fighter& fighter) {
    for (size_t i = 0; i < fighter.skill_count; ++i) {
        const SkillPlan& skill = field.book.skill_plan(fighter.skills[i].plan);
        if (skill.when != SkillWhen::passive) continue;
        for (int e = skill.first_effect; e < skill.first_effect + skill.effects; ++e) {
            apply(field, fighter, field.book.effect(e).operation, skill.growth);
        }
    }
}

}  // namespace

void work_out_attributes(BattleField& field, Fighter& fighter, double strength) {
    const FighterPlan& plan = field.plan(fighter);
    const Loadout& loadout = field.loadout(fighter);
    const double health = fighter.max_hp() > 0 ? fighter.hp / fighter.max_hp() : 1;

    BattleAttributes base = plan.base;
    if (plan.kind == OBJT_HERO) {
        grow_hero(base, plan.unit, loadout.level, loadout.grade);
    } else {
        for (const int32_t property : {PROP_MaxHP, PROP_Attack, PROP_Armor, PROP_ArmorB}) base[property] *= strength;
    }
    for (const auto& [property, value] : loadout.properties) base[property] = value;
    fighter.now = fighter.ready = base;

    if (!loadout.equipment.empty()) {
        for (const JXAttrExe& operation : gifts_of_equipment(plan.unit, loadout.equipment).operations)
            apply(field, fighter, operation);
    }
    for (const Loadout::Group& group : loadout.groups) apply_all(field, fighter, group.operations);
    if (plan.kind == OBJT_HERO) apply_all(field, fighter, field.sides[fighter.side].bonus);
    apply_passives(field, fighter);

    for (const int32_t property : {PROP_MaxHP, PROP_Attack})
        fighter.now[property] = std::max(fighter.now[property], 1.0);
    fighter.ready = fighter.now;
    fighter.hp = fighter.max_hp() * health;
    apply_statuses(field, fighter);
}

void apply_statuses(BattleField& field, Fighter& fighter) {
    const double before = fighter.max_hp();
    fighter.now = fighter.ready;
    fighter.taunted_by = 0;
    for (size_t i = 0; i < fighter.status_count; ++i) {
        const StatusOn& on = fighter.statuses[i];
        const StatusPlan& status = field.book.status_plan(on.plan);
        if (status.every > 0) continue;  // those strike again and again instead
        for (int e = status.first_effect; e < status.first_effect + status.effects; ++e) {
            const JXAttrExe& operation = field.book.effect(e).operation;
            apply(field, fighter, operation, operation.mPropID < PROP_CrrHP ? on.growth : 1);
            if (operation.mPropID == PROP_IsTaunted) fighter.taunted_by = on.from;
        }
    }
    // More life than usual is no wound, and less of it no cure.
    if (before > 0 && fighter.max_hp() != before) fighter.hp *= fighter.max_hp() / before;
}

void open_record(BattleField& field, Fighter& fighter) {
    std::vector<BattleRecord>& records = field.sides[fighter.side].records;
    const Loadout& loadout = field.loadout(fighter);
    const FighterPlan& plan = field.plan(fighter);
    for (size_t i = 0; i < records.size(); ++i) {
        if (records[i].unit == plan.unit && records[i].db_id == loadout.db_id) {
            fighter.record = static_cast<int32_t>(i);
            return;
        }
    }
    if (records.size() == records.capacity()) return;
    fighter.record = static_cast<int32_t>(records.size());
    records.push_back({.unit = plan.unit,
                       .level = loadout.level,
                       .grade = loadout.grade,
                       .db_id = loadout.db_id,
                       .power = loadout.power});
}
