#include "battle/sim/book.h"

#include <algorithm>
#include <array>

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
constexpr std::array<std::string_view, 13> kAim{"near", "front", "far",  "weak",   "strong",  "crowd", "random",
                                                "wall", "here",  "self", "friend", "friends", "castle"};
constexpr std::array<std::string_view, 4> kShape{"one", "circle", "line", "all"};

float length_of(double value, double least = 0) { return static_cast<float>(within(value, least, 3000.0)); }

/// Counts how deep rows have led into each other, for as long as it lives.
struct Deeper {
    int& depth;
    explicit Deeper(int& counter) : depth(++counter) {}
    ~Deeper() { --depth; }
};

float radius_of(const JXUnitDT& row) {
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
    base.set(PROP_MaxHP, row.mHPBase.base);
    base.set(PROP_Attack, row.mAttBase.base);
    base.set(PROP_Armor, row.mDFBase.base);
    base.set(PROP_ArmorB, row.mABBase.base);
    base.set(PROP_CriticalV, row.mCrtBase);
    base.set(PROP_ResMPTime, row.mResMPTime);
    base.set(PROP_ResMPAtt, row.mResMPAtt);
    base.set(PROP_ResMPSkill, row.mResMPSkill);
    base.set(PROP_ResMPInj, row.mResMPInj);
    base.set(PROP_ResMPKill, row.mResMPKill);
    base.set(PROP_AttackSpd, 1 / row.mfAtkCD);
    base.set(PROP_MaxMP, BatRule::kEnergy);
    base.set(PROP_MoveSpeed, row.speed_across(kCrossing));
    return base;
}

FighterPlan plan_of(const JXUnitDT& row, SkillSet set) {
    FighterPlan plan;
    plan.kind = row.mUnitKind;
    plan.race = row.mUnitRace;
    plan.counters = row.mUnitRs;
    plan.job = row.mUnitJob;
    plan.move = within<int32_t>(row.mUnitMove, UMVT_FIXED, UMVT_UNDER);
    plan.target = row.mUnitAI > 0 ? row.mUnitAI : TGT_ALL;
    plan.damage = row.mUnitDam > 0 ? row.mUnitDam : DAM_AD;
    plan.far = row.mUnitAD == DIS_FAR;
    plan.boss = row.mbUnitBoss;
    plan.radius = radius_of(row);
    const double reach = set == SkillSet::players ? row.mPkAtkDis : row.mAttDisBase;
    const bool shorter = set == SkillSet::tower && row.mUnitKind != OBJT_GUAI;
    plan.reach = length_of(reach * (shorter ? BatRule::kTowerReach : 1), 40);
    if (row.mDFBase.base > 0) plan.magic_share = within(row.mMRBase.base / row.mDFBase.base, 0.0, 1000.0);
    plan.reward = row.mReward;
    plan.lives = std::max(row.mLiveTake, 1);
    plan.revive = steps_of(row.mRevive);
    plan.base = base_of(row);
    return plan;
}

SkillPlan plan_of(const BatSkillCsv& row, int32_t level) {
    SkillPlan plan;
    plan.id = row.mSkillID;
    plan.along = row.mAlong;
    plan.when = word<SkillWhen>(kWhen, row.mWhen);
    plan.aim = word<SkillAim>(kAim, row.mAim);
    plan.shape = word<SkillShape>(kShape, row.mShape);
    plan.chance = row.mChance / 100.0;
    plan.count = static_cast<int16_t>(within(row.mCount, 1, BatRule::kLeaps));
    plan.hits = static_cast<int16_t>(within(row.mHits, 1, 50));
    plan.race = row.mRace;
    plan.cool_down = steps_of(row.mCoolDown);
    plan.gap = std::max(steps_of(row.mGap), 1);
    plan.size = length_of(row.mSize);
    plan.reach = length_of(row.mReach);
    plan.speed = length_of(row.mSpeed);
    plan.push = length_of(row.mPush, -500);
    plan.growth = static_cast<float>(within(1 + row.mGrowth * (level - 1), 0.0, 1000.0));
    return plan;
}

}  // namespace

bool BattleBook::full() const {
    constexpr size_t kMost = 30000;
    return depth_ > 16 || std::max({fighters_.size(), skills_.size(), statuses_.size()}) >= kMost;
}

void BattleBook::use(SkillSet set) {
    if (set == set_) return;
    set_ = set;
    fighter_of_.clear();
}

int16_t BattleBook::fighter(int32_t unit, int32_t level) {
    level = std::max(level, 1);
    const auto known = fighter_of_.find({unit, level});
    if (known != fighter_of_.end()) return known->second;
    if (full()) return -1;
    const JXUnitDT* row = set_ == SkillSet::tower ? get_td_unit_data(unit) : get_unit_data(unit);
    if (!row) {
        log_line("battle", {{"unit", unit}}, "unknownUnit");
        return fighter_of_[{unit, level}] = -1;
    }

    const auto index = static_cast<int16_t>(fighters_.size());
    fighter_of_[{unit, level}] = index;  // before its skills, one of which may call its like
    FighterPlan plan = plan_of(*row, set_);
    plan.unit = unit;
    plan.level = level;
    fighters_.push_back(plan);

    const Deeper deeper(depth_);
    const int32_t skill_level = plan.kind == OBJT_GUAI ? 1 : 0;  // monsters have no levels to learn anything at
    const int32_t attack = set_ == SkillSet::tower && row->mTdComSkl > 0 ? row->mTdComSkl : row->mAtkSkl;
    plan.attack = skill(attack, level, skill_level);
    if (plan.attack < 0) plan.attack = plain_attack(*row);
    std::vector<int32_t> triggers = skills_of(*row, set_);
    triggers.push_back(skill_plan(plan.attack).along);
    for (const int32_t trigger : triggers) {
        if (const int16_t found = skill(trigger, level, skill_level); found >= 0) plan.skills.push_back(found);
    }
    fighters_[static_cast<size_t>(index)] = plan;
    return index;
}

int16_t BattleBook::plain_attack(const JXUnitDT& row) {
    SkillPlan plan;
    plan.speed = row.mUnitAD == DIS_FAR ? 900.f : 0.f;
    plan.count = static_cast<int16_t>(within(row.mAttNum, 1, BatRule::kLeaps));
    if (row.mAttRngBase > 0) plan.shape = SkillShape::circle;
    plan.size = length_of(row.mAttRngBase);
    const int32_t damage = row.mUnitDam == DAM_QX ? PROP_SiegeDmg : PROP_ComDmg;
    plan.effects = add_effects({{.mPropID = damage, .mAttVal = 1, .mMethod = MTHD_MUL_REP, .mDTfrm = DTF_myAttNow}}, 1);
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
    if (full()) return -1;

    const auto index = static_cast<int16_t>(skills_.size());
    skill_of_[{id, level}] = index;
    SkillPlan plan = plan_of(*row, level);
    skills_.push_back(plan);
    const std::string place = "battle skill " + std::to_string(id);
    plan.effects = add_effects(read_attr_operations(row->mEffects, place).list, unit_level);
    plan.own_effects = add_effects(read_attr_operations(row->mOwnEffects, place).list, unit_level);
    if (set_ == SkillSet::tower && plan.when == SkillWhen::start) {
        plan.effects = with_status(plan.effects, id);
        plan.own_effects = with_status(plan.own_effects, id);
    }
    plan.calls = plan.effects.count > 0;
    plan.counts = has_numbers(plan.effects) || has_numbers(plan.own_effects);
    for (const SkillEffect& effect : effects(plan.effects)) {
        plan.mends |= effect.kind == EffectKind::heal;
        plan.calls &= effect.kind == EffectKind::call;
        if (effect.kind == EffectKind::call && effect.steps == 0) plan.keeps = effect.count;
    }
    skills_[static_cast<size_t>(index)] = plan;
    return index;
}

/// By itself, or by a status that it gives.
bool BattleBook::has_numbers(EffectRange range) const {
    const auto counts = [](const SkillEffect& effect) {
        return effect.kind <= EffectKind::shield || effect.kind == EffectKind::life;
    };
    return std::ranges::any_of(effects(range), [&](const SkillEffect& effect) {
        if (effect.kind != EffectKind::status || effect.link < 0) return counts(effect);
        return std::ranges::any_of(effects(status_plan(effect.link).effects), counts);
    });
}

int16_t BattleBook::status(int32_t id, int32_t unit_level) {
    const auto known = status_of_.find({id, unit_level});
    if (known != status_of_.end()) return known->second;
    if (full()) return -1;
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
    plan.kind = row->mStatusKind;
    plan.level = row->mStatusLv;
    plan.steps = steps_of(row->mStatusTime);
    plan.copies = std::max(row->mStatusSup, 1);
    plan.times = std::max(row->mStatusTn, 0);
    plan.every = steps_of(row->mStatusTI);
    statuses_.push_back(plan);

    std::vector<JXAttrExe> operations;
    for (const auto& [property, operation] : row->mStatusAtts.by_property()) {
        operations.push_back(operation);
        plan.control |= (property >= PROP_IsCharmed && property <= PROP_CanSkill) || property == PROP_IsTaunted;
    }
    plan.effects = add_effects(operations, unit_level);
    const Deeper deeper(depth_);
    const auto skills = [&](int32_t givers, int32_t bearers) {
        return StatusSkills{skill(givers, unit_level, 1), skill(bearers, unit_level, 1)};
    };
    plan.when_given = skills(row->mStatusSkill, 0);
    plan.when_ended = skills(row->mStatusSkillEnd, row->mStatusAttsEnd);
    plan.when_cut = skills(row->mStatusSkillAS, row->mStatusAttsAS);
    statuses_[static_cast<size_t>(index)] = plan;
    return index;
}

EffectRange BattleBook::add_effects(const std::vector<JXAttrExe>& operations, int32_t level) {
    // Made aside, since an effect may bring in a status or a unit with effects of its own.
    const Deeper deeper(depth_);
    std::vector<SkillEffect> made;
    for (const JXAttrExe& operation : operations) made.push_back(make_effect(operation, level));
    return add_effects(made);
}

EffectRange BattleBook::add_effects(const std::vector<SkillEffect>& made) {
    const EffectRange range{static_cast<int32_t>(effects_.size()), static_cast<int32_t>(made.size())};
    effects_.insert(effects_.end(), made.begin(), made.end());
    return range;
}

/// In tower defence units are raised and taken off while they fight. So what a skill changes for good is a status
/// there, which stays with who is raised, and goes with who gave it.
EffectRange BattleBook::with_status(EffectRange range, int32_t skill) {
    std::vector<SkillEffect> lasting, others;
    for (const SkillEffect& effect : effects(range))
        (effect.kind == EffectKind::attribute ? lasting : others).push_back(effect);
    if (lasting.empty()) return range;
    others.push_back({.kind = EffectKind::status, .link = static_cast<int16_t>(statuses_.size())});
    statuses_.push_back({.id = skill, .from_each = true, .effects = add_effects(lasting)});
    return add_effects(others);
}

SkillEffect BattleBook::make_effect(const JXAttrExe& operation, int32_t level) {
    SkillEffect effect{.operation = operation};
    switch (operation.mPropID) {
        case PROP_ComDmg:
        case PROP_SkillDmg:
        case PROP_SiegeDmg:
        case PROP_RealDmg: effect.kind = EffectKind::damage; break;
        case PROP_Treat: effect.kind = operation.mDTfrm == DTF_myDmgNow ? EffectKind::drain : EffectKind::heal; break;
        case PROP_Shield:
            effect.kind = EffectKind::shield;
            effect.steps = steps_of(operation.mArgA > 0 ? operation.mArgA : 8);
            break;
        case PROP_CrrHP: effect.kind = EffectKind::life; break;
        case PROP_CrrMP: effect.kind = EffectKind::energy; break;
        case PROP_UnitDestroy:
            effect.kind = EffectKind::destroy;
            effect.steps = steps_of(operation.mArgB);
            break;
        case PROP_StausList:
            effect.kind = operation.mMethod == MTHD_STA_SUB ? EffectKind::dispel : EffectKind::status;
            if (effect.kind == EffectKind::status) effect.link = status(whole_of(operation.mAttVal), level);
            if (operation.mArgA > 0) effect.chance = operation.mArgA / 100.0;
            break;
        case PROP_CallId:
            effect.kind = EffectKind::call;
            effect.link = fighter(whole_of(operation.mAttVal), level);
            effect.count = static_cast<int16_t>(within(operation.mArgA, 1, 30));
            effect.steps = steps_of(operation.mArgB == 0 ? 15 : operation.mArgB);
            break;
        default: effect.kind = EffectKind::attribute; break;
    }
    return effect;
}
