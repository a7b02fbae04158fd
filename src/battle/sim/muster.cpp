// Who stands on the field, and how strong they are.

#include <algorithm>

#include "battle/sim/field.h"
#include "battle/sim/growth.h"

void Loadout::set(int32_t property, double value) {
    switch (property) {
        case PROP_CrrLvl: level = std::max(whole_of(value), 1); return;
        case PROP_Color: grade = whole_of(value); return;
        case PROP_WakeLv: wake = whole_of(value); return;
        case PROP_SlotIdx: slot = whole_of(value); return;
        case PROP_DbID: db_id = static_cast<int64_t>(within(value, -9e18, 9e18)); return;
        case PROP_Power: power = value; return;
        case PROP_AutoLife: auto_life = value; return;
        case PROP_LifePer: life_share = value; return;
        case PROP_HpPer: health = within(value, 0.0, 1.0); return;
        case PROP_CallId: call = whole_of(value); return;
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
    } else {
        fighter.skills.push_back({.plan = skill});
    }
}

Fighter* add_fighter(BattleField& field, int16_t plan, uint8_t side) {
    if (plan < 0) return nullptr;
    for (int32_t place = field.first_free; place < BatRule::kFighters; ++place) {
        if (place == std::ssize(field.fighters)) {
            field.fighters.push_back({.skills = std::move(field.skill_room.back())});
            field.loadouts.emplace_back();
            field.skill_room.pop_back();
        }
        Fighter& fighter = field.fighters[static_cast<size_t>(place)];
        if (fighter.state != FighterState::free) continue;
        fighter.skills.clear();
        fighter = {.skills = std::move(fighter.skills)};  // the place keeps its room for them
        field.loadouts[static_cast<size_t>(place)] = {};
        // The id holds the place, so finding a fighter costs nothing, and a serial number, so it is never used twice.
        field.serial = field.serial % (INT32_MAX / BatRule::kFighters - 1) + 1;
        fighter.id = field.serial * BatRule::kFighters + place;
        fighter.plan = plan;
        fighter.state = FighterState::made;
        fighter.side = side;
        fighter.flag(BOF_SELF, side == OWN_SIDE);
        const FighterPlan& row = field.plan(fighter);
        fighter.move = static_cast<uint8_t>(row.move);
        fighter.radius = row.radius;
        fighter.reach = row.reach;
        fighter.fixed =
            row.move == UMVT_FIXED || row.kind == OBJT_TOWER || row.kind == OBJT_BUILD || row.kind == OBJT_ARCHER;
        fighter.flag(BOF_BOSS, row.boss);
        for (const int16_t skill : row.skills) learn(field, fighter, skill);
        field.first_free = place + 1;
        field.used = std::max(field.used, place + 1);
        ++field.alive;
        return &fighter;
    }
    return nullptr;
}

void remove_fighter(BattleField& field, Fighter& fighter) {
    if (fighter.state == FighterState::free) return;
    field.cue({.kind = BattleCue::leave, .fighter = fighter.id});
    field.first_free = std::min(field.first_free, fighter.place());
    fighter.state = FighterState::free;
    fighter.id = 0;
    --field.alive;
    while (field.used > 0 && field.fighters[static_cast<size_t>(field.used - 1)].state == FighterState::free)
        --field.used;
}

void work_out_attributes(BattleField& field, Fighter& fighter) {
    const FighterPlan& plan = field.plan(fighter);
    Loadout& loadout = field.loadout(fighter);
    const double health = fighter.health();

    loadout.grown = plan.base;
    if (plan.kind == OBJT_HERO) grow_hero(loadout.grown, plan.unit, loadout.level, loadout.grade);
    for (const int32_t property : BattleAttributes::kGrowing) loadout.grown.scale(property, loadout.strength);
    for (const auto& [property, value] : loadout.properties) loadout.grown.set(property, value);
    fighter.now = fighter.ready = loadout.grown;

    // Each bonus counts from what those before it have left, as on a hero's page.
    const auto apply = [&](const JXAttrExe& operation, double growth = 1) {
        const double right = right_value(field, operation, fighter, fighter);
        fighter.now.apply(operation, right, growth);
        fighter.ready.apply(operation, right, growth);
    };
    if (!loadout.equipment.empty())
        std::ranges::for_each(gifts_of_equipment(plan.unit, loadout.equipment).operations, apply);
    for (const Loadout::Group& group : loadout.groups) std::ranges::for_each(group.operations.list, apply);
    if (plan.kind == OBJT_HERO) std::ranges::for_each(field.sides[fighter.side].bonus.list, apply);
    for (const SkillOn& on : fighter.skills) {
        const SkillPlan& skill = field.book.skill_plan(on.plan);
        if (skill.when != SkillWhen::passive) continue;
        for (const SkillEffect& effect : field.book.effects(skill.effects)) apply(effect.operation, skill.growth);
    }

    fighter.hp = fighter.max_hp() * health;
    apply_statuses(field, fighter);
}

void let_in(BattleField& field, Fighter& guest, int32_t caller) {
    guest.guest = true;
    guest.state = FighterState::ready;
    guest.hp = guest.max_hp();
    guest.energy = within(guest.now[PROP_IntMp], 0.0, guest.max_energy());
    if (caller == 0) open_record(field, guest);
    field.cue({.kind = BattleCue::enter, .fighter = guest.id, .other = caller, .at = guest.at});
    begin_skills(field, guest);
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
