#include "battle/sim/book.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/log.h"
#include "base/text.h"
#include "battle/sim/rules.h"
#include "tables/battle_skill.h"
#include "tables/skill.h"
#include "tables/status.h"

namespace {

constexpr double kCrossing = 1920;  // speeds go by one height, so that a battle runs the same on every screen

template <class Enum, size_t N>
Enum word(const std::array<std::string_view, N>& words, const std::string& text) {
    const auto found = std::ranges::find(words, text);
    return found == words.end() ? Enum{} : static_cast<Enum>(found - words.begin());
}

// In the order of their enumerations.
constexpr std::array<std::string_view, 11> kWhen{"attack", "active", "start", "timer",   "hit", "hurt",
                                                 "kill",   "death",  "low",   "passive", "aura"};
constexpr std::array<std::string_view, 11> kAim{"near",   "front", "far",    "weak",    "strong", "crowd",
                                                "random", "self",  "friend", "friends", "castle"};
constexpr std::array<std::string_view, 4> kShape{"one", "circle", "line", "all"};

int32_t steps(double seconds) { return static_cast<int32_t>(std::lround(seconds * BatRule::kStepsPerSecond)); }

float body_of(const JXUnitDT& row) {
    if (row.mbUnitBoss) return 70;
    return row.mUnitKind == OBJT_LEAD ? 34.f : 25.f;
}

const std::vector<int32_t>& skills_of(const JXUnitDT& row, SkillSet set) {
    const auto any = [](const std::vector<int32_t>& list) {
        return std::ranges::any_of(list, [](int id) { return id > 0; });
    };
    if (set == SkillSet::players && any(row.mPvPSkl)) return row.mPvPSkl;
    if (set == SkillSet::tower && any(row.mTdSkls)) return row.mTdSkls;
    return row.mSkill;
}

BattleAttributes base_of(const JXUnitDT& row) {
    BattleAttributes base;
    base[PROP_MaxHP] = std::max(1.0, row.mHPBase.base);
    base[PROP_Attack] = row.mAttBase.base;
    base[PROP_Armor] = row.mDFBase.base;
    base[PROP_ArmorB] = row.mABBase.base;
    base[PROP_CriticalV] = row.mCrtBase;
    base[PROP_ResMPTime] = row.mResMPTime;
    base[PROP_ResMPAtt] = row.mResMPAtt;
    base[PROP_ResMPSkill] = row.mResMPSkill;
    base[PROP_ResMPInj] = row.mResMPInj;
    base[PROP_ResMPKill] = row.mResMPKill;
    base[PROP_AttackSpd] = 1 / row.mfAtkCD;
    base[PROP_MaxMP] = BatRule::kEnergy;
    base[PROP_MoveSpeed] = row.speed_across(kCrossing);
    return base;
}

}  // namespace

void BattleBook::use(SkillSet set) {
    if (set == set_) return;
    set_ = set;
    fighter_of_.clear();
}

int16_t BattleBook::fighter(int32_t unit, int32_t level) {
    level = std::max(level, 1);
    const auto known = fighter_of_.find({unit, level});
    if (known != fighter_of_.end()) return known->second;
    const JXUnitDT* row = set_ == SkillSet::tower ? get_td_unit_data(unit) : get_unit_data(unit);
    if (!row) {
        log_line("battle", {{"unit", unit}}, "unknownUnit");
        return fighter_of_[{unit, level}] = -1;
    }

    const auto index = static_cast<int16_t>(fighters_.size());
    fighter_of_[{unit, level}] = index;  // before its skills, one of which may call its like
    FighterPlan plan;
    plan.unit = unit;
    plan.level = level;
    plan.kind = row->mUnitKind;
    plan.race = row->mUnitRace;
    plan.counters = row->mUnitRs;
    plan.job = row->mUnitJob;
    plan.move = row->mUnitMove;
    plan.target = row->mUnitAI > 0 ? row->mUnitAI : TGT_ALL;
    plan.damage = row->mUnitDam > 0 ? row->mUnitDam : DAM_AD;
    plan.far = row->mUnitAD == DIS_FAR;
    plan.boss = row->mbUnitBoss;
    plan.radius = body_of(*row);
    const double reach = set_ == SkillSet::players ? row->mPkAtkDis : row->mAttDisBase;
    const bool shorter = set_ == SkillSet::tower && row->mUnitKind != OBJT_GUAI;
    plan.reach = static_cast<float>(std::max(reach * (shorter ? BatRule::kTowerReach : 1), 40.0));
    plan.speed = static_cast<float>(row->speed_across(kCrossing));
    if (row->mDFBase.base > 0) plan.magic_share = row->mMRBase.base / row->mDFBase.base;
    plan.reward = row->mReward;
    plan.lives = std::max(row->mLiveTake, 1);
    plan.revive = steps(std::clamp(row->mRevive, 0.0, 3600.0));
    plan.base = base_of(*row);
    fighters_.push_back(plan);

    const int32_t attack = set_ == SkillSet::tower && row->mTdComSkl > 0 ? row->mTdComSkl : row->mAtkSkl;
    plan.attack = skill(attack, level);
    if (plan.attack < 0) plan.attack = plain_attack(*row);
    for (const int32_t trigger : skills_of(*row, set_)) {
        if (const int16_t found = skill(trigger, level); found >= 0) plan.skills.push_back(found);
    }
    fighters_[static_cast<size_t>(index)] = plan;
    return index;
}

int16_t BattleBook::plain_attack(const JXUnitDT& row) {
    SkillPlan plan;
    plan.speed = row.mUnitAD == DIS_FAR ? 900.f : 0.f;
    plan.count = static_cast<int16_t>(std::clamp(row.mAttNum, 1, 20));
    if (row.mAttRngBase > 0) plan.shape = SkillShape::circle;
    plan.size = static_cast<float>(row.mAttRngBase);
    add_effects(read_attr_operations("501,1,4,11"), 1, plan.first_effect, plan.effects);
    skills_.push_back(plan);
    return static_cast<int16_t>(skills_.size() - 1);
}

int16_t BattleBook::skill(int32_t trigger, int32_t unit_level, int32_t skill_level) {
    if (trigger <= 0) return -1;
    const TriggerCsv* fires = get_trigger_data(trigger);
    const int32_t id = fires && fires->mTriggerSkill > 0 ? fires->mTriggerSkill : trigger;
    const BatSkillCsv* row = table_of<BatSkillCsv>().find(id);
    if (!row) return -1;
    int32_t level = std::max(skill_level, 1);
    if (skill_level == 0 && !get_skill_of(id).empty()) {
        const SkillCsv* reached = get_skill_cfg_data(id, unit_level);
        if (!reached) return -1;  // the unit is too young for it
        level = std::max(reached->mSkillLv, 1);
    }
    const auto known = skill_of_.find({id, level});
    if (known != skill_of_.end()) return known->second;

    const auto index = static_cast<int16_t>(skills_.size());
    skill_of_[{id, level}] = index;
    SkillPlan plan;
    plan.id = id;
    plan.when = word<SkillWhen>(kWhen, row->mWhen);
    plan.aim = word<SkillAim>(kAim, row->mAim);
    plan.shape = word<SkillShape>(kShape, row->mShape);
    plan.chance = static_cast<int16_t>(std::clamp(row->mChance, 0, 100));
    plan.count = static_cast<int16_t>(std::clamp(row->mCount, 1, 200));
    plan.hits = static_cast<int16_t>(std::clamp(row->mHits, 1, 50));
    plan.cool_down = steps(std::clamp(row->mCoolDown, 0.0, 3600.0));
    plan.gap = std::max(steps(std::clamp(row->mGap, 0.0, 60.0)), 1);
    plan.size = static_cast<float>(std::clamp(row->mSize, 0.0, 3000.0));
    plan.reach = static_cast<float>(std::clamp(row->mReach, 0.0, 3000.0));
    plan.speed = static_cast<float>(std::max(row->mSpeed, 0.0));
    plan.push = static_cast<float>(std::clamp(row->mPush, -500.0, 500.0));
    skills_.push_back(plan);
    plan.growth = static_cast<float>(1 + row->mGrowth * (level - 1));
    const std::string place = "battle skill " + std::to_string(id);
    add_effects(read_attr_operations(row->mEffects, place), unit_level, plan.first_effect, plan.effects);
    add_effects(read_attr_operations(row->mOwnEffects, place), unit_level, plan.first_own, plan.own_effects);
    for (int i = plan.first_effect; i < plan.first_effect + plan.effects; ++i) {
        if (effect(i).kind == EffectKind::call && effect(i).seconds == 0) plan.keeps = effect(i).count;
    }
    skills_[static_cast<size_t>(index)] = plan;
    return index;
}

int16_t BattleBook::status(int32_t id, int32_t unit_level) {
    const auto known = status_of_.find({id, unit_level});
    if (known != status_of_.end()) return known->second;
    const JXStatuCsv* row = get_status_of(id);
    if (!row) {
        log_line("battle", {{"status", id}}, "unknownStatus");
        return status_of_[{id, unit_level}] = -1;
    }
    const auto index = static_cast<int16_t>(statuses_.size());
    status_of_[{id, unit_level}] = index;
    StatusPlan plan;
    plan.id = id;
    plan.profit = row->mStatusProfit;
    plan.steps = steps(std::clamp(row->mStatusTime, 0.0, 3600.0));
    plan.copies = std::clamp(row->mStatusSup, 1, 12);
    plan.times = std::max(row->mStatusTn, 0);
    plan.every = steps(std::clamp(row->mStatusTI, 0.0, 3600.0));
    statuses_.push_back(plan);
    add_effects(row->mStatusAtts, unit_level, plan.first_effect, plan.effects);
    for (int i = plan.first_effect; i < plan.first_effect + plan.effects; ++i) {
        const int32_t property = effect(i).operation.mPropID;
        plan.control |= (property >= PROP_IsCharmed && property <= PROP_CanSkill) || property == PROP_IsTaunted;
    }
    plan.end_skill = skill(row->mStatusSkillEnd, unit_level);
    plan.cut_skill = skill(row->mStatusSkillAS, unit_level);
    statuses_[static_cast<size_t>(index)] = plan;
    return index;
}

void BattleBook::add_effects(const AttrOperations& operations, int32_t level, int16_t& first, int16_t& count) {
    // Made aside, since an effect may bring in a status or a unit with effects of its own.
    std::vector<SkillEffect> made;
    for (const JXAttrExe& operation : operations.list) made.push_back(make_effect(operation, level));
    first = static_cast<int16_t>(effects_.size());
    count = static_cast<int16_t>(made.size());
    effects_.insert(effects_.end(), made.begin(), made.end());
}

SkillEffect BattleBook::make_effect(const JXAttrExe& operation, int32_t level) {
    SkillEffect effect{.operation = operation};
    const auto number = static_cast<int32_t>(operation.mAttVal);
    switch (operation.mPropID) {
        case PROP_ComDmg:
        case PROP_SkillDmg:
        case PROP_SiegeDmg:
        case PROP_RealDmg: break;
        case PROP_Treat: effect.kind = EffectKind::heal; break;
        case PROP_Shield:
            effect.kind = EffectKind::shield;
            effect.seconds = static_cast<float>(operation.mArgA > 0 ? operation.mArgA : 8);
            break;
        case PROP_CrrMP: effect.kind = EffectKind::energy; break;
        case PROP_UnitDestroy:
            effect.kind = EffectKind::destroy;
            effect.seconds = static_cast<float>(std::max(operation.mArgB, 0));
            break;
        case PROP_StausList:
            effect.kind = operation.mMethod == MTHD_STA_SUB ? EffectKind::dispel : EffectKind::status;
            if (effect.kind == EffectKind::status) effect.link = status(number, level);
            if (operation.mArgA > 0) effect.chance = static_cast<int16_t>(std::min(operation.mArgA, 100));
            break;
        case PROP_CallId:
            effect.kind = EffectKind::call;
            effect.link = fighter(number, level);
            effect.count = static_cast<int16_t>(std::clamp(operation.mArgA, 1, 30));
            effect.seconds = static_cast<float>(operation.mArgB == 0 ? 15 : std::max(operation.mArgB, 0));
            break;
        default: effect.kind = EffectKind::attribute; break;
    }
    return effect;
}
