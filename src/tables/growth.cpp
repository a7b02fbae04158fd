/*
 * Works out the base attributes of the castle, the archers and heroes at a level, and what waking
 * a hero up adds to them. For castle and archers a factor comes from the level's curve segment and
 * its stage row, and is then multiplied with a base value of the unit's row and rounded down.
 * Heroes take their values from the unit's own count functions, and the wake-up preview applies
 * its shares to those.
 */
#include "tables/growth.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "tables/castle_stage.h"
#include "tables/hero_grade.h"
#include "tables/level_segment.h"
#include "tables/unit.h"

namespace {

// Curve value times stage factor, or plain 1 without a segment: the stage factor is dropped then
// too, so the unit's base value stays as it is.
double grown(LevelCurve curve, int32_t level, double stage_factor, std::string_view who, std::string_view fault) {
    if (const BatCsvSubSet* segment = get_subset_data(curve, level)) return segment->value_at(level) * stage_factor;
    if (level > 0) log_line(who, {{fault, level}});  // 0: the server hasn't told it yet
    return 1;
}

int64_t grown_value(double factor, int32_t unit, BaseAttribute JXUnitDT::*attribute) {
    const JXUnitDT* row = get_unit_data(unit);
    return row ? static_cast<int64_t>(std::floor(factor * (row->*attribute).base)) : 0;
}

// The share of the base value, rounded down: 0.25 of 1234 is 308.5 and gives 308. A property that
// the base map doesn't hold gives 0.
int64_t gain(const JXAttrExe& operation, const BaseAttributes& base) {
    const auto found = base.find(operation.mPropID);
    return found == base.end()
               ? 0
               : static_cast<int64_t>(std::floor(operation.mAttVal * static_cast<double>(found->second)));
}

}  // namespace

double cal_castle_atr_F(int32_t level) {
    // A level without a stage row counts with factor 1, which leaves the curve alone to decide.
    const InstituteCsvCastle* stage = get_level_data_of_castle(level);
    return grown(CASTLE_DEV_ID, level, stage ? stage->mAtrAdd : 1, "cal_castle_atr_F()", "CastleLvEr");
}

double cal_archer_atr_F(int32_t level) {
    const TrainingCsvArcher* stage = get_level_data_of_archer(level);
    return grown(ARCHER_DEV_ID, level, stage ? stage->mAtrAdd : 1, "cal_archer_atr_F()", "ArcherLvEr");
}

int64_t get_castle_life_value(int32_t level) {
    return grown_value(cal_castle_atr_F(level), UNIT_CASTLE, &JXUnitDT::mHPBase);
}
int64_t get_castle_defense_Value(int32_t level) {
    return grown_value(cal_castle_atr_F(level), UNIT_CASTLE, &JXUnitDT::mDFBase);
}
int64_t get_castle_ab_Value(int32_t level) {
    return grown_value(cal_castle_atr_F(level), UNIT_CASTLE, &JXUnitDT::mABBase);
}
int64_t get_castle_attack_Value(int32_t level) {
    return grown_value(cal_castle_atr_F(level), UNIT_CASTLE, &JXUnitDT::mAttBase);
}
int64_t get_archer_att_value(int32_t level) {
    return grown_value(cal_archer_atr_F(level), UNIT_ARCHER, &JXUnitDT::mAttBase);
}
int64_t get_archer_hp_value(int32_t level) {
    return grown_value(cal_archer_atr_F(level), UNIT_ARCHER, &JXUnitDT::mHPBase);
}

BaseAttributes make_base_atr_of_hero(const JXUnitDT* unit, int32_t level, int32_t grade) {
    if (!unit) {
        return {{PROP_MaxHP, 0},  {PROP_Attack, 0}, {PROP_Armor, 0},
                {PROP_ArmorB, 0}, {PROP_HitV, 0},   {PROP_DefenseAdd, 0}};
    }
    return {{PROP_MaxHP, unit->count_hero_hp(level, grade)},
            {PROP_Attack, unit->count_hero_atk(level, grade)},
            {PROP_Armor, unit->count_hero_df(level, grade)},
            {PROP_ArmorB, unit->count_hero_ArmorB(level, grade)},
            {PROP_DefenseAdd, 0}};
}

std::vector<WakeUpChange> GetWakeUpAtrChange(const JXUnitDT* unit, int32_t level, int32_t grade, int32_t wake_level,
                                             const std::function<double(int32_t)>& power_at) {
    const QvWakeLv* now = get_cfg_wake(wake_level);
    if (!now || !unit) return {};
    const QvWakeLv* before = get_cfg_wake(wake_level - 1);
    // Both wake-up levels are measured against this same base, so the lines differ by the wake-up
    // shares alone.
    const BaseAttributes base = make_base_atr_of_hero(unit, level, grade);

    std::vector<WakeUpChange> changes;
    for (const JXAttrExe& operation : now->mAtrAry.list) {
        WakeUpChange& change = changes.emplace_back();
        change.mPropId = operation.mPropID;
        change.mCurPer = operation.mAttVal;
        change.mCurVal = gain(operation, base);
        const JXAttrExe* last = before ? before->mAtrAry.find(operation.mPropID) : nullptr;
        // A property that the level below lacks, or a level below without a row, leaves the
        // earlier share and value at 0.
        if (!last) continue;
        change.mLastPer = last->mAttVal;
        change.mLastVal = gain(*last, base);
    }
    // Power is rounded up, unlike the attributes. An empty `power_at` would throw here when
    // called.
    const auto power = [&](int32_t at) { return static_cast<int64_t>(std::ceil(power_at(at))); };
    // At wake-up level 0 the level below is held at 0, so both powers are the same. The two shares
    // of this line stay 0.
    changes.push_back(
        {.mPropId = PROP_Power, .mLastVal = power(std::max(wake_level - 1, 0)), .mCurVal = power(wake_level)});
    return changes;
}
