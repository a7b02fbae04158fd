#pragma once

#include <map>
#include <optional>
#include <vector>

#include "base/owner.h"
#include "protocol/territory.h"
#include "tables/territory/cities.h"
#include "tables/territory/mines.h"
#include "tables/territory/sites.h"

/// A site of the territory, and the last that the server has said of it. Every reply replaces the record, so views
/// keep the site's id and look again.
class LandItemData {
public:
    explicit LandItemData(const JXTerritoryCsv& row) : mCfgData(row) {}

    const JXTerritoryCsv& mCfgData;

    int32_t id() const { return mCfgData.mTerritoryId; }
    int32_t kind() const { return mCfgData.mTerritoryType; }
    bool is_captured() const { return mIsCapture; }
    bool has_record() const { return mDetailInfo.index() > 0; }
    bool has_details() const { return detailed_; }  // the record is whole, not that of a summary
    template <class Record>
    const Record* record() const {
        return std::get_if<Record>(&mDetailInfo);
    }

    // What only some kinds have; none or 0 for the others
    const JXCityCsv* city() const;
    const JXMineCsv* mine() const;
    int32_t sub_type() const;  // a CityType or a MineType
    bool is_castle() const { return city() && sub_type() == CITY_TYPE_CASTLE; }
    int32_t level() const;  // of a city; a spring has 1 while it is in use
    int64_t governor() const;
    int32_t miners() const;
    int64_t stock() const;  // dug and not collected

    /// Which of its places it stands on, from 1. An index that the table doesn't have means the first.
    int32_t mRandomIndex() const;
    bool is_used_up() const;  // and so leaves the map
    /// It opens when the leader arrives; others show their buttons first.
    bool show_self_box() const;

    void setIsCapture(bool captured);  // events go by their own state
    void setDetailInfo(TerritoryBuildObj details);
    /// What a summary doesn't tell stays as it was known.
    void setAbstractInfo(const TerritoryBuildObj& summary);
    void forget();  // as if nothing had ever been heard of it

private:
    bool mIsCapture = false, detailed_ = false;
    TerritoryBuildObj mDetailInfo;
};

/// Made when first asked for. None, with a word in the log, where the tables have no such site.
LandItemData* getLandDataWithId(int32_t territory);
/// The site begins anew; whoever shows it still may.
void clearLandDataWithId(int32_t territory);
void reset_land_data_list();  // all of them

using LandList = std::vector<const LandItemData*>;

/// All sites of a kind. Cities and mines may be narrowed to a CityType or a MineType, such cities to a group.
LandList get_land_type_list(int32_t kind, std::optional<int32_t> sub_type = {}, std::optional<int32_t> group = {});
LandList get_capture_land_data(int32_t kind, std::optional<int32_t> sub_type = {});

struct LandCount {
    int32_t captured = 0, all = 0, miners = 0;
    std::string text() const { return std::to_string(captured) + "/" + std::to_string(all); }
};
LandCount get_type_count(int32_t kind, std::optional<int32_t> sub_type = {}, std::optional<int32_t> group = {});
inline int32_t getDispatchMinerCount() { return get_type_count(LAND_TYPE_MINE).miners; }
inline int32_t count_castles() { return get_type_count(LAND_TYPE_CITY, CITY_TYPE_CASTLE).captured; }
int32_t get_city_total_lv(int32_t territory);  // of all cities in its group
std::vector<int32_t> getUsingBuff();           // the privileges of the springs that are in use

// Which of two sites stands first in a list. None does where one is missing, or hasn't got what is compared.
bool sort_by_banId(const LandItemData* a, const LandItemData* b);  // by their groups
bool sort_by_level(const LandItemData* a, const LandItemData* b);  // the highest first
bool sort_by_capture(const LandItemData* a, const LandItemData* b);
bool sort_city_by_subType(const LandItemData* a, const LandItemData* b);
bool sort_mine_by_subType(const LandItemData* a, const LandItemData* b);
bool sort_data_by_recom_level(const LandItemData* a, const LandItemData* b);  // of those held, the hardest first

/// Looks anew which of the sites that show their power are still to be taken. What has been taken once never comes
/// back.
void sortUncaptureBuild();
void removeIdFromShowList(int32_t territory);
/// The easiest of them; 0 without any, and until somebody has looked.
int32_t getMinPowerBuild();
