#include "territory/registry.h"

#include <algorithm>

#include "base/log.h"
#include "base/times.h"
#include "tables/territory/offers.h"

namespace {

struct LandDataList {
    std::map<int32_t, LandItemData> by_id;
};

/// Still to be taken, the easiest first.
struct ShowPowerList {
    std::optional<std::vector<const JXTerritoryCsv*>> sites;
};

bool has_level(const LandItemData& site) {
    return site.record<TerritoryCityObj>() || site.record<TerritorySpringObj>();
}

// What a summary tells of each kind

void merge(TerritoryCityObj& known, const TerritoryCityObj& told) {
    known.mLv = told.mLv, known.mOwnerHeroID = told.mOwnerHeroID;
}
void merge(TerritoryMineObj& known, const TerritoryMineObj& told) { known.mMinerNum = told.mMinerNum; }
void merge(TerritorySpringObj& known, const TerritorySpringObj& told) { known = told; }
void merge(TerritoryMarketObj& known, const TerritoryMarketObj& told) {
    known.mState = told.mState, known.mCoord = told.mCoord;
}
void merge(TerritoryInnObj& known, const TerritoryInnObj& told) { known.mState = told.mState; }
void merge(TerritoryEventObj& known, const TerritoryEventObj& told) {
    known.mState = told.mState, known.mCoord = told.mCoord;
}

}  // namespace

const JXCityCsv* LandItemData::city() const {
    return kind() == LAND_TYPE_CITY ? get_cfg_city_data(mCfgData.mTerrConfigId) : nullptr;
}

const JXMineCsv* LandItemData::mine() const {
    return kind() == LAND_TYPE_MINE ? get_cfg_mine_data(mCfgData.mTerrConfigId) : nullptr;
}

int32_t LandItemData::sub_type() const { return city() ? city()->mCityType : mine() ? mine()->mMineType : 0; }

int32_t LandItemData::level() const {
    if (const auto* spring = record<TerritorySpringObj>()) return spring->mState == SPRING_IN_USE;
    const auto* known = record<TerritoryCityObj>();
    return known ? known->mLv : 0;
}

int64_t LandItemData::governor() const {
    const auto* known = record<TerritoryCityObj>();
    return known ? known->mOwnerHeroID : 0;
}

int32_t LandItemData::miners() const {
    const auto* known = record<TerritoryMineObj>();
    return known ? known->mMinerNum : 0;
}

int64_t LandItemData::stock() const {
    int64_t sum = 0;
    if (const auto* known = record<TerritoryMineObj>()) {
        for (const CfgCountPair& goods : known->mGoodsList) sum += goods.mCount;
    }
    return sum;
}

int32_t LandItemData::mRandomIndex() const {
    const int32_t told = std::visit(
        [](const auto& site) -> int32_t {
            if constexpr (requires { site.mCoord; }) return site.mCoord;
            return 1;
        },
        mDetailInfo);
    return mCfgData.is_random_add() && told >= 1 && told <= std::ssize(mCfgData.mTerriCoord) ? told : 1;
}

bool LandItemData::is_used_up() const {
    if (mCfgData.mPassDete <= 0) return false;
    if (const auto* event = record<TerritoryEventObj>()) return event->mState == EVENT_CLOSE;
    const auto* spring = record<TerritorySpringObj>();
    return spring && get_spa_state(level(), get_local_time() - spring->mCdTime) == SPA_STATE::CLOSE;
}

bool LandItemData::show_self_box() const {
    return kind() == LAND_TYPE_PVE || kind() == LAND_TYPE_SMALL_GAME || kind() == LAND_TYPE_INN ||
           kind() == LAND_TYPE_DRAGON;
}

void LandItemData::setIsCapture(bool captured) {
    const auto* event = record<TerritoryEventObj>();
    mIsCapture = event ? event->mState != EVENT_INIT : captured;
}

void LandItemData::setDetailInfo(TerritoryBuildObj details) {
    mDetailInfo = std::move(details);
    detailed_ = true;
    setIsCapture(mIsCapture);
}

void LandItemData::setAbstractInfo(const TerritoryBuildObj& summary) {
    if (summary.index() == 0) return;
    detailed_ = false;
    std::visit(
        [this]<class Record>(const Record& told) {
            if constexpr (!std::is_same_v<Record, std::monostate>) {
                if (auto* known = std::get_if<Record>(&mDetailInfo)) return merge(*known, told);
            }
            mDetailInfo = told;
        },
        summary);
}

void LandItemData::forget() {
    mIsCapture = detailed_ = false;
    mDetailInfo = {};
}

LandItemData* getLandDataWithId(int32_t territory) {
    auto& known = session().get<LandDataList>().by_id;
    if (const auto found = known.find(territory); found != known.end()) return &found->second;
    const JXTerritoryCsv* row = get_territory_data(territory);
    if (!row) {
        log_line("lostTerritory", {{"TerID", territory}});
        return nullptr;
    }
    return &known.try_emplace(territory, *row).first->second;
}

void clearLandDataWithId(int32_t territory) {
    auto& known = session().get<LandDataList>().by_id;
    if (const auto found = known.find(territory); found != known.end()) found->second.forget();
}

void reset_land_data_list() {
    for (auto& [id, site] : session().get<LandDataList>().by_id) site.forget();
    session().get<ShowPowerList>().sites.reset();
}

LandList get_land_type_list(int32_t kind, std::optional<int32_t> sub_type, std::optional<int32_t> group) {
    const bool by_type = sub_type && (kind == LAND_TYPE_CITY || kind == LAND_TYPE_MINE);
    const bool by_group = by_type && group && kind == LAND_TYPE_CITY;
    LandList sites;
    for (const JXTerritoryCsv* row : get_territory_data_by_type(kind)) {
        const LandItemData* site = getLandDataWithId(row->mTerritoryId);
        if ((!by_type || site->sub_type() == *sub_type) && (!by_group || row->mUrbanId == *group))
            sites.push_back(site);
    }
    return sites;
}

LandList get_capture_land_data(int32_t kind, std::optional<int32_t> sub_type) {
    LandList sites = get_land_type_list(kind, sub_type);
    std::erase_if(sites, std::not_fn(&LandItemData::is_captured));
    return sites;
}

LandCount get_type_count(int32_t kind, std::optional<int32_t> sub_type, std::optional<int32_t> group) {
    LandCount count;
    for (const LandItemData* site : get_land_type_list(kind, sub_type, group)) {
        ++count.all;
        if (site->is_captured()) ++count.captured, count.miners += site->miners();
    }
    return count;
}

int32_t get_city_total_lv(int32_t territory) {
    const JXTerritoryCsv* row = get_territory_data(territory);
    int32_t levels = 0;
    for (const LandItemData* city : get_land_type_list(LAND_TYPE_CITY)) {
        if (row && city->mCfgData.mUrbanId == row->mUrbanId) levels += std::max(city->level(), 0);
    }
    return levels;
}

std::vector<int32_t> getUsingBuff() {
    std::vector<int32_t> buffs;
    for (const LandItemData* site : get_capture_land_data(LAND_TYPE_SPRING)) {
        const auto* spring = site->record<TerritorySpringObj>();
        if (spring && spring->mState == SPRING_IN_USE) buffs.push_back(spring->mBuffID);
    }
    return buffs;
}

bool sort_by_banId(const LandItemData* a, const LandItemData* b) {
    return a && b && a->mCfgData.mUrbanId < b->mCfgData.mUrbanId;
}

bool sort_by_level(const LandItemData* a, const LandItemData* b) {
    return a && b && has_level(*a) && has_level(*b) && a->level() > b->level();
}

bool sort_by_capture(const LandItemData* a, const LandItemData* b) {
    return a && b && a->is_captured() && !b->is_captured();
}

bool sort_city_by_subType(const LandItemData* a, const LandItemData* b) {
    return a && b && a->city() && b->city() && a->sub_type() < b->sub_type();
}

bool sort_mine_by_subType(const LandItemData* a, const LandItemData* b) {
    return a && b && a->mine() && b->mine() && a->sub_type() < b->sub_type();
}

bool sort_data_by_recom_level(const LandItemData* a, const LandItemData* b) {
    return a && b && a->is_captured() && b->is_captured() && a->mCfgData.mRecomLevel > b->mCfgData.mRecomLevel;
}

void sortUncaptureBuild() {
    auto& sites = session().get<ShowPowerList>().sites;
    if (!sites) sites = get_show_power_data();
    std::erase_if(*sites,
                  [](const JXTerritoryCsv* row) { return getLandDataWithId(row->mTerritoryId)->is_captured(); });
    std::ranges::stable_sort(*sites, {}, &JXTerritoryCsv::mRecomLevel);
}

void removeIdFromShowList(int32_t territory) {
    if (auto& sites = session().get<ShowPowerList>().sites)
        std::erase_if(*sites, [territory](const JXTerritoryCsv* row) { return row->mTerritoryId == territory; });
}

int32_t getMinPowerBuild() {
    const auto& sites = session().get<ShowPowerList>().sites;
    return sites && !sites->empty() ? sites->front()->mTerritoryId : 0;
}
