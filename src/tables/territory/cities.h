#pragma once

#include <optional>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

enum CityType : int32_t { CITY_TYPE_CASTLE = 1, CITY_TYPE_TOWN = 2, CITY_TYPE_VILLAGE = 3 };

/// What a governor adds to a city's yield, as shares of it.
struct GovernorRatios {
    double mRatio1 = 0;  // any governor
    double mRatio2 = 0;  // one of the city's race
    double mRatio3 = 0;  // the difference
};

/// A castle, a town or a village: what it pays a day, and whom it wants for a governor.
struct JXCityCsv {
    int32_t mCityId = 0, mCityType = 0;
    int32_t mCityLevel = 0;     // the highest
    int64_t mCityTax1 = 0;      // gold a day
    int32_t mRecomAppoint = 0;  // 1: it takes a governor
    int32_t mAppointRace = 0, mAppointGrade = 0;
    std::vector<std::optional<double>> mAdditionRatio;
    int32_t mRewardTask = 0, mRwdTaskGroup = 0, mRewardNum = 0, mTriggerID = 0;
    std::vector<ItemCount> mCityTax;  // all that it pays a day

    static constexpr std::string_view kFile = "tables/Config_City.csv";
    int32_t key() const { return mCityId; }
    void read(const CsvRow& row);

    double get_base_yield(int32_t item) const;
    GovernorRatios get_yield_more_ratio() const;
};

/// What it costs to raise a city from a level; 0: there is no further one.
struct JXCityUpCsv {
    int32_t mCityId = 0, mCityType = 0, mCityLevel = 0, mUpCost = 0;

    static constexpr std::string_view kFile = "tables/Config_CityUp.csv";
    int64_t key() const { return joined_key(mCityId, mCityLevel); }
    void read(const CsvRow& row);
};

inline const JXCityCsv* get_cfg_city_data(int32_t city) { return table_of<JXCityCsv>().find(city); }
int32_t get_city_level_count(int32_t city);
inline const JXCityUpCsv* get_cfg_city_up_data(int32_t city, int32_t level) {
    return table_of<JXCityUpCsv>().find(joined_key(city, level));
}
/// The price of the next level; none at the highest.
std::optional<ItemCount> get_city_up_cost(int32_t city, int32_t level);

/// Who governs a city.
enum class Governor : int32_t { None = 0, Any = 1, OfItsRace = 2 };

/// What a city pays of one item in a day, and why.
struct CityYield {
    double mOne = 0;   // by itself
    double mAll = 0;   // with level and governor; level 1 adds nothing
    double mAddH = 0;  // for having a governor
    double mAddR = 0;  // for his race
    double mAddL = 0;  // for its level as the windows tell it, which count level 1 too
    double mAddM = 0;  // these three together

    double bonus() const { return mAll - mOne; }
};
CityYield get_city_yield(const JXCityCsv& city, int32_t level, Governor governor, int32_t item);

/// The whole part of a product of shares: 0.35 − 0.2 of 100 is 15, not 14.
int64_t whole_part(double amount);
inline int64_t whole_percent(double share) { return whole_part(share * 100); }
