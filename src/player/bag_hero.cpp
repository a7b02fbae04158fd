#include "player/bag_hero.h"

#include <tuple>

#include "base/text.h"
#include "player/events.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/unit.h"

namespace {

template <class Value>
void take(Value& value, const std::optional<Value>& told) {
    if (told) value = *told;
}

}  // namespace

LevelList read_level_list(std::string_view text) {
    LevelList levels;
    for (const std::string_view entry : string_split(text, '|')) {
        if (entry.empty()) break;
        const auto pair = string_split(entry, '-');
        if (pair.size() < 2) continue;
        const auto id = to_integer(pair[0]), level = to_integer(pair[1]);
        if (id && level) levels[static_cast<int32_t>(*id)] = static_cast<int32_t>(*level);
    }
    return levels;
}

HeroPatch patch_from(const HeroBagRecord& record) {
    return {.mHeroLv = record.mHeroLv,
            .mWakeLv = record.mWakeLv,
            .mColor = record.mColor,
            .mGotTime = record.mGotTime,
            .mTerrtask = record.mTerrtask,
            .mTerrAppoint = record.mTerrAppoint,
            .mIsLock = record.mIsLock,
            .mPowerRank = record.mPowerRank,
            .mSoulConnID = record.mSoulConnID,
            .mSoulConnKey = record.mSoulConnKey,
            .mEquip = &record.mEquip};
}

const JXUnitDT* QvBagHERO::get_hero_cfg() const { return get_unit_data(mCfgID); }

HeroDT QvBagHERO::shown() const {
    return {.mCfgID = mCfgID,
            .mHeroLv = mHeroLv,
            .mColor = mColor,
            .mLvWake = mLvWake,
            .mDbID = mDbID,
            .mHeroUseLv = mHeroUseLv,
            .mIsValHero = mIsValHero};
}

int32_t QvBagHERO::get_unit_kind() const {
    const JXUnitDT* unit = get_hero_cfg();
    return unit ? unit->mUnitKind : OBJT_NONE;
}

int32_t QvBagHERO::get_unit_race() const {
    const JXUnitDT* unit = get_hero_cfg();
    return unit ? unit->mUnitRace : URACE_NONE;
}

std::string QvBagHERO::get_hero_name() const {
    const JXUnitDT* unit = get_hero_cfg();
    return unit ? std::string(unit->get_unit_name()) : "";
}

const HeroGrade* QvBagHERO::get_hero_grade_cfg() const {
    const JXUnitDT* unit = get_hero_cfg();
    return get_grade_of(mColor, unit ? unit->mCompType : GRADE_ORDINARY);
}

int32_t QvBagHERO::get_my_qualy() const {
    const HeroLvUp* row = get_lvCost_cfg(mHeroLv);
    return row ? row->mHeroS : 0;
}

bool QvBagHERO::canShowMax() const {
    const JXUnitDT* unit = get_hero_cfg();
    if (!unit || unit->mMaxGrade != OMAX_NORMAL) return false;
    const HeroGrade* grade = get_grade_of(unit->mMaxGrade, unit->mCompType);
    return grade && mHeroUseLv == grade->mMaxLv;
}

int32_t QvBagHERO::get_base_level() const {
    if (mBuildLevel > 0) return mBuildLevel;
    if (mIsValHero) return mValLv;
    return std::max(mHeroUseLv, mHeroLv);
}

void QvBagHERO::set_hero_UseLv(int32_t level) {
    mHeroUseLv = level;
    if (!mbSelf) return;  // the server has worked it out
    if (mSoulConnID > 0) {
        if (get_unit_race() == LINK_RACE) mUseLvOrigin = O_LINK;
        return;
    }
    const EffectiveLevel effective = get_hero_unit_userLv(mCfgID, level);
    mHeroUseLv = effective.level;
    mUseLvOrigin = effective.capped ? O_MAX : mIsValHero ? O_VAL : O_HERO;
}

void QvBagHERO::update_hero_use_lv() {
    const bool linked = mSoulConnID > 0 && get_unit_race() == LINK_RACE;
    set_hero_UseLv(mIsValHero && !linked ? mValLv : mHeroLv);
    if (mbSelf) update_hero_power();
}

void QvBagHERO::set_vaha_levle(int32_t level) {
    mValLv = level;
    mIsValHero = level > 0;
    update_hero_use_lv();
}

void QvBagHERO::init_from_net(const HeroPatch& patch) {
    const bool trinket = get_equip_state(EP_JEWELTY), artifact = get_equip_state(EP_ARTIFACT);
    take(mHeroLv, patch.mHeroLv);
    take(mLvWake, patch.mWakeLv);
    take(mColor, patch.mColor);
    take(mGotTime, patch.mGotTime);
    take(mTerrtask, patch.mTerrtask);
    take(mTerrAppoint, patch.mTerrAppoint);
    take(mLockSt, patch.mIsLock);
    take(mRank, patch.mPowerRank);
    take(mSoulConnID, patch.mSoulConnID);
    take(mSoulConnKey, patch.mSoulConnKey);
    if (patch.mColor) {
        for (UnitEquipSlot& slot : mEquip) slot.state = false;  // the grade alone says it again
    }
    if (patch.mEquip) {
        mEquip = {};
        for (size_t i = 0; i < std::min(patch.mEquip->size(), mEquip.size()); ++i) {
            mEquip[i].mCfgID = (*patch.mEquip)[i].mCfgID;
            mEquip[i].mDbID = (*patch.mEquip)[i].mDbID;
            mEquip[i].state = mEquip[i].mCfgID > 0;
        }
    }
    if (mbSelf && trinket != get_equip_state(EP_JEWELTY)) update_red_dot(RID_HERO_50112);
    if (mbSelf && artifact != get_equip_state(EP_ARTIFACT)) update_red_dot(RID_HERO_50113);
    update_hero_use_lv();
}

void QvBagHERO::init_from_msg_446(const UserHeroRecord& record) {
    mLvWake = record.mWakeLv;
    mHeroLv = record.mHeroLv;
    mPower = static_cast<double>(record.mPower);
    mIsValHero = record.mIsValHero();
    mValLv = record.mValLv;
    mColor = record.mColor;
    for (size_t i = 0; i < std::min(record.mEquip.size(), mEquip.size()); ++i) {
        const UserHeroEquip& worn = record.mEquip[i];
        if (worn.mCfgID > 0) mEquip[i] = {worn.mCfgID, 0, worn.mArtiLv, worn.relics, worn.mDmDLv, worn.mGrade, true};
    }
    update_hero_use_lv();
}

void QvBagHERO::init_other_from_net(std::optional<int32_t> level, std::optional<int32_t> command_level) {
    take(mHeroLv, level);
    take(mLeaderLv, command_level);
}

void QvBagHERO::setStarTip(bool lit) {
    starTipSt = lit;
    if (mbSelf) events().raise(STAR_TIP_SET, get_db_id());
}

void QvBagHERO::update_build_base(int32_t level, std::string_view talents) {
    update_build_lv(level);
    mTechInfoList = read_level_list(talents);
}

void QvBagHERO::update_tech_lv(int32_t talent, int32_t level) {
    if (const auto found = mTechInfoList.find(talent); found != mTechInfoList.end()) found->second = level;
}

bool sort_bag_heroL(const QvBagHERO& a, const QvBagHERO& b) { return a.get_sort_order() < b.get_sort_order(); }

bool comp_unit_all(const QvBagHERO& a, const QvBagHERO& b) {
    const auto order = [](const QvBagHERO& unit) {
        return std::tuple(-unit.mHeroUseLv, -unit.mColor, unit.get_unit_race(), unit.mCfgID);
    };
    return order(a) < order(b);
}

bool comp_unit_race(const QvBagHERO& a, const QvBagHERO& b) {
    const auto order = [](const QvBagHERO& unit) { return std::tuple(-unit.mHeroUseLv, -unit.mColor, unit.mCfgID); };
    return order(a) < order(b);
}
