#include "player/bag_gem.h"

#include <algorithm>
#include <cmath>

#include "base/game_text.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "base/text.h"
#include "player/attr_exe.h"
#include "player/battle_bag.h"
#include "player/battle_gear.h"
#include "tables/attribute_show.h"
#include "tables/gem.h"
#include "tables/item_quality.h"
#include "tables/unit.h"

namespace {

/// What all attributes of a gem at a level and grade are shares of; 0 where the tables lack one of them.
double strength(int32_t level, int32_t grade) {
    const GemGradeCsv* grade_row = get_dmd_grade(grade);
    const GemLevelCsv* level_row = get_dmd_lvcfg(level);
    if (!grade_row || !level_row) return 0;
    return level_row->mLvUpAtr * (1 + grade_row->mLvAtrPer * 0.01) + grade_row->mLvAtrAdd;
}

std::vector<TipAttribute> base_attributes(int32_t gem, int32_t level, int32_t grade) {
    std::vector<TipAttribute> attributes;
    const GemCsv* row = get_dmd_cfg(gem);
    if (!row || !get_dmd_grade(grade) || !get_dmd_lvcfg(level)) return attributes;
    for (const GemCsv::Attribute& share : row->mAttrs) {
        const double value = std::floor(strength(level, grade) * share.mArgA);
        attributes.push_back({share.mPropID, get_attr_name(share.mPropID), value, MTHD_ADD_TO});
    }
    return attributes;
}

JXAttrExe operation_of(const TipAttribute& attribute) {
    return {.mPropID = attribute.mPropID, .mAttVal = attribute.mAttVal, .mMethod = MTHD_ADD_TO};
}

/// What the gem's grades have brought besides, lowest grade first.
std::vector<const GemSkillCsv*> grade_skills(const QvBagDmD& gem) {
    std::vector<const GemSkillCsv*> skills;
    for (const GemSkillCsv* skill : table_of<GemSkillCsv>().group(gem.mCfgID)) {
        if (skill->mGrade >= 1 && skill->mGrade <= gem.mGrade) skills.push_back(skill);
    }
    std::ranges::sort(skills, {}, &GemSkillCsv::mGrade);
    return skills;
}

}  // namespace

QvBagDmD::QvBagDmD(const NetGem& record)
    : BagObject(record.mDbID, record.mCfgID), mDmDLv(record.mDmDLv), mGrade(record.mGrade), mHeroID(record.mHeroDb) {
    mCount = record.mCount;
}

void QvBagDmD::copy_from_bag_dmd(const QvBagDmD& other) {
    mCfgID = other.mCfgID;
    mDmDLv = other.mDmDLv;
    mGrade = other.mGrade;
    mCount = other.mCount;
}

const GemCsv* QvBagDmD::get_item_cfg() const { return get_dmd_cfg(mCfgID); }
const GemGradeCsv* QvBagDmD::get_obj_grade() const { return get_dmd_grade(mGrade); }
const GemSkillCsv* QvBagDmD::get_dmd_skl() const { return get_dmd_skl_cfg(mGrade, mCfgID); }

int32_t QvBagDmD::get_dmd_job() const {
    const GemCsv* row = get_item_cfg();
    return row ? row->mJobLm : 0;
}

bool QvBagDmD::is_real() const {
    const GemCsv* row = get_item_cfg();
    return row && row->is_real_dmd();
}

bool QvBagDmD::is_tong_bao() const { return get_item_cfg() && !is_real(); }
bool QvBagDmD::show_dmd_num() const { return is_tong_bao() && mCount > 1; }

const QvBagHERO* QvBagDmD::get_my_baghero() const {
    return is_dmd_equiped() ? get_battle_bag().get_bag_hero(mHeroID) : nullptr;
}

bool QvBagDmD::can_dwn_dmd_level() const { return is_real() && mDmDLv > 1; }
bool QvBagDmD::can_dwn_dmd_grade() const {
    return is_real() && mGrade >= 1 && get_obj_grade() && get_obj_grade()->can_down_grade();
}
bool QvBagDmD::can_up_grade() const { return is_real() && mGrade < get_max_dmd_grade(); }

std::vector<ItemCount> QvBagDmD::get_dmd_dwn_get() const {
    return get_obj_grade() ? get_obj_grade()->mDownGet : std::vector<ItemCount>{};
}

std::vector<TipAttribute> QvBagDmD::get_base_attrs() const { return base_attributes(mCfgID, mDmDLv, mGrade); }

std::vector<TipAttribute> QvBagDmD::get_more_lvup_base_attrs(int32_t levels) const {
    std::vector<TipAttribute> attributes = get_base_attrs();
    const std::vector<TipAttribute> before = base_attributes(mCfgID, mDmDLv - levels, mGrade);
    for (TipAttribute& attribute : attributes) {
        const auto old = std::ranges::find(before, attribute.mPropID, &TipAttribute::mPropID);
        if (old != before.end()) attribute.mAttVal -= old->mAttVal;
    }
    return attributes;
}

bool QvBagDmD::can_equip_to(const QvBagHERO* hero) const {
    return dmd_equip_to(hero) == DMD_EQTO_EQPOK && hero->mColor >= mGrade;
}

DmdEquipTo QvBagDmD::dmd_equip_to(const QvBagHERO* hero) const {
    if (!hero) return DMD_EQTO_TGTNO;
    const GemCsv* row = get_item_cfg();
    const GemGradeCsv* grade = get_obj_grade();
    const JXUnitDT* unit = hero->get_hero_cfg();
    if (!row || !grade || !unit || !row->is_real_dmd()) return DMD_EQTO_ERROR;
    if (!row->is_any_job() && row->mJobLm != unit->mUnitJob) return DMD_EQTO_JOBER;
    return grade->mUseLmLv > hero->mHeroUseLv ? DMD_EQTO_LVLER : DMD_EQTO_EQPOK;
}

void QvBagDmD::apply_main_attr(QvBagHERO& hero, double factor) const {
    for (const TipAttribute& attribute : get_base_attrs()) apply_attr_to(operation_of(attribute), hero, factor);
    for (const GemSkillCsv* skill : grade_skills(*this)) {
        for (const JXAttrExe& operation : read_attr_operations(skill->mSklAtr).list)
            apply_attr_to(operation, hero, factor);
    }
}

void QvBagDmD::hand_over(BattleGear& gear) const {
    auto& base = gear.group("dmdAtrA").texts;
    for (const TipAttribute& attribute : get_base_attrs()) base.push_back(operation_of(attribute).atrex_to_string());
    auto& extra = gear.group("dmdAtr").texts;
    for (const GemSkillCsv* skill : grade_skills(*this)) extra.push_back(skill->mSklAtr);
}

ItemDT QvBagDmD::shown() const {
    ItemDT cell{.mCfgID = mCfgID, .mKind = POL_DMDS, .mGrade = mGrade, .mDmDLv = mDmDLv, .mDbID = mDbID};
    if (show_dmd_num()) cell.mCount = mCount;
    return cell;
}

int32_t QvBagDmD::get_quality() const {
    const GemGradeCsv* grade = get_obj_grade();
    return grade ? grade->mfrmGrd : 1;
}

std::vector<TipBonus::Line> QvBagDmD::get_gifts() const {
    std::vector<TipBonus::Line> gifts;
    for (const GemSkillCsv* gift : table_of<GemSkillCsv>().group(mCfgID))
        gifts.push_back({std::to_string(gift->mGrade) + "品：" + gift->mDesc, gift->mGrade <= mGrade});
    return gifts;
}

/// Besides what it does now they tell what it can become, what it is for, and where one gets more.
std::vector<TipSection> QvBagDmD::get_all_attrs(ItmTipViewType, const QvBagHERO*) const {
    const GemCsv* row = get_item_cfg();
    if (!row) return {};
    const TipText about{get_game_text(46000009, "道具信息"), get_text_of(row->mDmdTxt).mDesc};
    if (is_tong_bao()) return {about};
    std::vector<TipAttribute> attributes = get_base_attrs();
    if (attributes.empty()) return {};
    std::vector<TipSection> sections{TipAttributes{get_game_text(1401, "基本属性"), std::move(attributes)}};
    if (auto gifts = get_gifts(); !gifts.empty()) sections.push_back(TipBonus{"升品效果", std::move(gifts)});
    sections.push_back(about);
    return sections;
}

TipHead QvBagDmD::get_tip_head() const {
    const GemCsv* row = get_item_cfg();
    if (!row) return BagObject::get_tip_head();
    const QualityColors& colors = *get_show_color();
    TipHead head{.title = row->get_item_name(), .color = colors.tc, .outline = colors.oc};
    head.gradeBg = "tips/" + std::string(colors.img[0]) + ".png";
    head.labels.push_back("宝石等级：" + level_text(mDmDLv));
    if (!row->is_any_job()) {
        head.labels.push_back(get_game_text("Dmd118", "限制职业") + ":" + row->get_dmd_job());
        head.labels.push_back(get_game_text("Dmd119", "穿戴限制") + ":" + get_dmd_limit_desc());
    }
    return head;
}

double QvBagDmD::get_my_power(const QvBagHERO* wearer) const {
    const GemGradeCsv* grade = get_obj_grade();
    if (!grade || !get_dmd_lvcfg(mDmDLv)) return 0;
    return strength(mDmDLv, mGrade) + (wearer ? wearer->growth_power() * grade->mForceAdd * 0.01 : 0);
}

std::string QvBagDmD::get_show_power(const QvBagHERO* wearer) const {
    return get_num_show_by_type(std::ceil(get_my_power(wearer)), NUM_SHOW_TYPE6);
}

std::string QvBagDmD::get_dmd_limit_desc() const {
    const GemGradeCsv* grade = get_obj_grade();
    return grade ? grade->get_limit_desc() : get_game_text("Dmd102", "无限制");
}

int64_t QvBagDmD::get_sort_bag() const { return mGrade * int64_t{100'000'000} + mDmDLv * int64_t{100'000} + mCfgID; }
int64_t QvBagDmD::get_sort_level() const { return mDmDLv * int64_t{100'000'000} + mGrade * int64_t{100'000} + mCfgID; }
int64_t QvBagDmD::get_sort_eqsel() const { return (mHeroID > 0 ? 2 : 1) * int64_t{100'000'000'000} + get_sort_bag(); }
