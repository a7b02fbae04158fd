#include "tables/power.h"

#include "base/log.h"
#include "tables/artifact.h"
#include "tables/bare_power.h"
#include "tables/building.h"
#include "tables/constant.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item.h"
#include "tables/player_facts.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/temple_kinds.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

/// Constants that weigh the power of each kind of thing.
enum PowerWeight : int32_t {
    HERO_WEIGHT = 1150,
    ARCHER_WEIGHT = 1151,
    CASTLE_WEIGHT = 1152,
    ARMY_WEIGHT = 1153,
    LEAD_WEIGHT = 1154,
    BUILD_WEIGHT = 1155,
    NURTURED_HP = 1160,
    NURTURED_ATTACK = 1161,
    NURTURED_ARMOR = 1162,
    NURTURED_ARMORB = 1163,
};

constexpr double kRaceBonus = 0.3;  // equipment on a hero of its own race

double weight(int32_t constant) { return get_const_value(constant, 1); }

double share_of(const Wearer& wearer, double percent) { return wearer.base_power * percent * 0.01; }

double nurtured_weight(int32_t property) {
    switch (property) {
        case PROP_MaxHP: return weight(NURTURED_HP);
        case PROP_Attack: return weight(NURTURED_ATTACK);
        case PROP_Armor: return weight(NURTURED_ARMOR);
        case PROP_ArmorB: return weight(NURTURED_ARMORB);
        default: return 0;
    }
}

double lead_base(int32_t level, std::optional<int32_t> command_level) {
    if (!command_level) log_line("cal_unit_power()", "lostCmdLv");
    const TrainingCsvLead* row = get_lead_data(level);
    const TrainingCsvLeadCmd* command = get_lead_cmd_data(command_level.value_or(0));
    return (row ? row->mCenturionAttr : 0.0) * (command ? command->mGradeAttr : 1);
}

double army_base(int32_t level) {
    const TrainingCsvArmy* row = get_army_data(level);
    return row ? row->mExForceAttr : 0;
}

double building_base(int32_t building, int32_t level) {
    const JxBuildUpCsv* row = get_building_up_cfg(building, level);
    return row ? row->mBuildingAttr : 0;
}

/// A unit's own power with what its constellation and the runes add to all of its kind.
double with_bonuses(const PlayerFacts& owner, double base, int32_t star_kind, int32_t unit_kind) {
    return base + owner.get_temple_star_power(star_kind) + owner.get_unit_slot_rune_power(unit_kind);
}

double power_for(const PlayerFacts& owner, int32_t level, int32_t kind, int32_t unit,
                 std::optional<int32_t> command_level) {
    const JXUnitDT* row = get_unit_data(unit);
    if (kind == OBJT_HERO) log_line("cal_unit_power()", "limit_HERO");
    if (!row) return 0;

    const auto power = [&](double base, int32_t star_kind, int32_t constant) {
        return with_bonuses(owner, base, star_kind, kind) * weight(constant);
    };
    const auto with_statue = [&](double own, int32_t statue) {
        return own * row->mForceP + owner.get_shenx_power(statue);
    };
    switch (kind) {
        case OBJT_LEAD:
            return with_statue(power(lead_base(level, command_level), TEMPLE_STAR_LEAD, LEAD_WEIGHT), SHENX_LEAD);
        case OBJT_YJUN: return with_statue(power(army_base(level), TEMPLE_STAR_ARMY, ARMY_WEIGHT), SHENX_ARMY);
        case OBJT_BUILD:
            return with_statue(power(building_base(unit, level), TEMPLE_STAR_BUILD, BUILD_WEIGHT), SHENX_BULD);
        case OBJT_ARCHER: return power(cal_archer_atr_F(level), TEMPLE_STAR_ARCHER, ARCHER_WEIGHT);
        case OBJT_TOWER: return power(cal_castle_atr_F(level), TEMPLE_STAR_CASTLE, CASTLE_WEIGHT);
        default: return 0;
    }
}

}  // namespace

double power_of_base_hero(int32_t level, int32_t grade, const JXUnitDT* unit) {
    if (!unit || !unit->is_kind_of(OBJT_HERO)) return 0;
    const HeroGrade* row = get_grade_of(grade, unit->get_unit_grade_type());
    const double strength = get_hero_level_atr(level) * (row ? row->mGradeAttr : 1) + (row ? row->mAtrAdd : 0);
    return strength * unit->mForceP * weight(HERO_WEIGHT);
}

double power_of_equip(const JXItemCsv* item, const std::optional<Wearer>& wearer) {
    if (!item || !item->is_item_kind(IKND_EQP)) return 0;
    const bool own_race = wearer && item->is_race_match(wearer->unit);
    return item->mItemPower + (own_race ? item->mItemPower * kRaceBonus + share_of(*wearer, item->mItemScore) : 0);
}

double power_of_subs(const JXItemCsv* item, const std::optional<Wearer>& wearer) {
    if (!item || !item->is_item_kind(IKND_SUB)) return 0;
    return item->mItemPower + (wearer ? share_of(*wearer, item->mItemScore) : 0);
}

double power_of_item(int32_t item, const std::optional<Wearer>& wearer) {
    const JXItemCsv* row = get_item_of(item);
    return power_of_equip(row, wearer) + power_of_subs(row, wearer);
}

double power_of_artifact(int32_t artifact, int32_t level, std::span<const int32_t> inlaid_relics,
                         const std::optional<Wearer>& wearer) {
    const ArtifactCsv* row = get_artifact_of(artifact, level);
    if (!row) return 0;
    double power = row->mItemPower + (wearer ? share_of(*wearer, row->mItemScore) : 0);
    for (const int32_t id : inlaid_relics) {
        if (const RelicCsv* relic = get_relic_of(id)) power += relic->mRelicForce;
    }
    return power;
}

std::map<int32_t, double> slot_rune_power(int32_t rune, const std::map<int32_t, double>& nurtured,
                                          std::span<const RuneExtra> extras) {
    const RuneCsvCompose* row = get_rune_compose_data(rune);
    double common = row ? row->mScore : 0;
    for (const auto& [property, amount] : nurtured) common += amount * nurtured_weight(property);

    std::map<int32_t, double> power;
    for (const RuneTarget& target : kRuneTargets) power[target.kind] = common;
    for (const RuneExtra& extra : extras) {
        const RuneAddAttr* group = get_rune_extra_attr_data(extra.group);
        if (group && group->applies_to(extra.target)) {
            power[kRuneTargets[static_cast<size_t>(extra.target) - 1].kind] += group->mScore;
        }
    }
    return power;
}

double cal_my_castle_battle_power() {
    const double growth = cal_castle_atr_F(player_facts().get_castle_level());
    return with_bonuses(player_facts(), growth, TEMPLE_STAR_CASTLE, OBJT_TOWER) * weight(CASTLE_WEIGHT);
}

double cal_my_arch_battle_power() {
    const int32_t level = player_facts().get_archer_level();
    if (level <= 0) return 0;
    return with_bonuses(player_facts(), cal_archer_atr_F(level), TEMPLE_STAR_ARCHER, OBJT_ARCHER) *
           weight(ARCHER_WEIGHT);
}

double cal_unit_power(int32_t level, int32_t kind, int32_t unit, std::optional<int32_t> command_level) {
    return power_for(player_facts(), level, kind, unit, command_level);
}

double bare_unit_power(int32_t level, int32_t kind, int32_t unit, std::optional<int32_t> command_level) {
    return power_for(PlayerFacts(), level, kind, unit, command_level);
}
