#include "player/temple_data.h"

#include <algorithm>
#include <set>

#include "player/change_bag.h"
#include "player/power_news.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/temple.h"
#include "tables/temple/ids.h"
#include "tables/unit.h"

// Hero temple

void TempleData::initValhallaData(const JexGetHeroTempleMsgAck& part) {
    for (const int64_t priest : part.mPriestList) {
        if (std::ranges::find(parts_.mPriestList, priest) == parts_.mPriestList.end())
            parts_.mPriestList.push_back(priest);
    }
    parts_.mCellList.insert(parts_.mCellList.end(), part.mCellList.begin(), part.mCellList.end());
    if (!part.isLast()) return;
    const JexGetHeroTempleMsgAck whole = std::exchange(parts_, {});

    mVahaState = part.mSpiritLv;
    updateValhallaFateIds(whole.mPriestList);
    std::map<int32_t, int64_t> cells;
    for (const CellStruct& cell : whole.mCellList) cells[cell.mPos] = cell.mHeroID;
    place_heroes(std::move(cells));
    told_ = true;
    change_battle_bag().build_hero_reds();
}

int32_t TempleData::weakest_priest() {
    int32_t level = 0;
    mLvHeroNum = 0;
    for (const int64_t id : mVahaFateIds) {
        const QvBagHERO* priest = change_battle_bag().get_bag_hero(id);
        if (!priest) continue;
        level = level == 0 ? priest->mHeroLv : std::min(level, priest->mHeroLv);
        const HeroGrade* highest = get_grade_of(HGID_15, priest->get_hero_cfg()->mCompType);
        if (highest && highest->mMaxLv == priest->mHeroLv) ++mLvHeroNum;
    }
    return level;
}

/// Gives every hero the level that its place says, and tells of those whose level has changed by it.
void TempleData::lend_to_cells() {
    const PowerNews news;
    std::vector<UseLevel> changes;
    for (const auto& [cell, id] : mVahaHeroIds) {
        QvBagHERO* hero = change_battle_bag().get_bag_hero(id);
        if (!hero || hero->mValLv == mVahaHeroLv) continue;
        hero->set_vaha_levle(mVahaHeroLv);
        changes.push_back({id, hero->mHeroUseLv});
    }
    if (!changes.empty()) events().raise(ALTAR_USELV_UPDATE, changes);
}

void TempleData::updateValhallaFateIds(std::vector<int64_t> priests) {
    mVahaFateIds = std::move(priests);
    settle_levels();
    events().raise(HERO_DATA_EVENT);
    update_red_dot(RID_HERO_50103);
}

void TempleData::updateValhallaHeroIds(const std::vector<CellStruct>& changed) {
    std::map<int32_t, int64_t> cells = mVahaHeroIds;
    for (const CellStruct& cell : changed) cells[cell.mPos] = cell.mHeroID;
    place_heroes(std::move(cells));
}

void TempleData::place_heroes(std::map<int32_t, int64_t> cells) {
    const PowerNews news;
    std::set<int64_t> touched;  // heroes that came, left or moved
    for (const auto* map : {&mVahaHeroIds, &cells}) {
        for (const auto& [cell, id] : *map) touched.insert(id);
    }
    mVahaHeroIds = std::move(cells);

    std::vector<UseLevel> changes;
    for (const int64_t id : touched) {
        QvBagHERO* hero = change_battle_bag().get_bag_hero(id);
        const int32_t level = isValhallaHeroId(id) ? mVahaHeroLv : 0;
        if (!hero || hero->mValLv == level) continue;
        hero->set_vaha_levle(level);
        changes.push_back({id, hero->mHeroUseLv});
    }
    if (!changes.empty()) {
        events().raise(HERO_DATA_EVENT);
        events().raise(ALTAR_USELV_UPDATE, changes);
    }
    const auto known = static_cast<int32_t>(mVahaHeroIds.size());
    if (known > mVahaCellNum) {
        mVahaCellNum = known;
        update_red_dot(RID_YLSD_304002);
    }
}

void TempleData::setVahaState(int32_t level) {
    mVahaState = level;
    settle_levels();
}

void TempleData::settle_levels() {
    const int32_t weakest = weakest_priest();
    mVahaHeroLv = mVahaState > 0 ? mVahaState : weakest;
    lend_to_cells();
}

bool TempleData::isValhallaHeroId(int64_t hero) const {
    return std::ranges::any_of(mVahaHeroIds, [&](const auto& cell) { return cell.second == hero; });
}

bool TempleData::isValhaFateHeroId(int64_t hero) const {
    return std::ranges::find(mVahaFateIds, hero) != mVahaFateIds.end();
}

// Source of magic

const BuildCsvMagic* TempleData::magic_row(int32_t race) const {
    const auto part = mMagicInfo.find(race);
    return part != mMagicInfo.end() && part->second > 0 ? get_build_magic_data(race, part->second) : nullptr;
}

double TempleData::get_build_magic_power(int32_t race) const {
    const BuildCsvMagic* row = magic_row(race);
    return row ? row->mScore : 0;
}

// Constellations

const TStarUpItem* TempleData::star_row(int32_t kind) const {
    if (kind < 1 || kind > static_cast<int32_t>(mStarTemple.size())) return nullptr;
    const TempleStarItem& star = mStarTemple[static_cast<size_t>(kind) - 1];
    return star.mLv > 0 ? get_star_up_cfg(star.mStarID, star.mPhase, star.mLv) : nullptr;
}

std::string TempleData::star_atrs(int32_t kind) const {
    const TStarUpItem* row = star_row(kind);
    return row ? row->mStarAtrs + "|" : "";
}

double TempleData::star_power(int32_t kind) const {
    const TStarUpItem* row = star_row(kind);
    return row ? row->mScore : 0;
}

// Statues

void TempleData::init_statues(const SCShxREQ& part) {
    for (const StatueRecord& statue : part.mStatues) {
        if (statue.mShxType >= SHENX_HERO && statue.mShxType <= SHENX_BULD) mStatues[statue.mShxType] = statue;
    }
}

const ShenXLvUpCsv* TempleData::statue_row(int32_t kind) const {
    const auto statue = mStatues.find(kind);
    return statue != mStatues.end() && statue->second.mLvShenX > 0 ? ::get_shenx_cfg(kind, statue->second.mLvShenX)
                                                                   : nullptr;
}

double TempleData::statue_power(int32_t kind) const {
    const ShenXLvUpCsv* row = statue_row(kind);
    return row ? row->mPwrShen : 0;
}
