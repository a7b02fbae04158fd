#include "tables/territory/cities.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "tables/constant.h"
#include "tables/item_kinds.h"
#include "tables/load_table.h"
#include "tables/territory/ids.h"

void JXCityCsv::read(const CsvRow& row) {
    mCityId = row.integer("CityId");
    mCityType = row.integer("CityType");
    mCityLevel = row.integer("CityLevel");
    mRecomAppoint = row.integer("RecomAppoint");
    mAppointRace = row.integer("HeroEthnicity");
    mAppointGrade = row.integer("AppointGrade");
    const std::string ratios = row.text("AdditionRatio");
    for (const std::string_view piece : string_split(ratios, '|')) {
        const std::vector<double> number = split_strs_to_number(piece, '|');
        mAdditionRatio.push_back(number.empty() ? std::nullopt : std::optional(number.front()));
    }
    mRewardTask = row.integer("RewardTask");
    mRwdTaskGroup = row.integer("RwdTaskGroup");
    mRewardNum = row.integer("RewardNum");
    mTriggerID = row.integer("TriggerID");
    mCityTax = get_csv_id_count_arry(row, "RewardHU", ShortEntry::Keep);
    for (const ItemCount& tax : mCityTax) {
        if (tax.mCfgID == ITM_MY_GOLD) mCityTax1 = tax.mCount;
    }
}

double JXCityCsv::get_base_yield(int32_t item) const {
    const auto tax = std::ranges::find(mCityTax, item, &ItemCount::mCfgID);
    return tax == mCityTax.end() ? 0 : static_cast<double>(tax->mCount);
}

GovernorRatios JXCityCsv::get_yield_more_ratio() const {
    const std::optional<double> any = number_at(mAdditionRatio, 0), own_race = number_at(mAdditionRatio, 1);
    if (!any) return {};
    return own_race ? GovernorRatios{*any, *own_race, *own_race - *any} : GovernorRatios{*any};
}

void JXCityUpCsv::read(const CsvRow& row) {
    mCityId = row.integer("CityId");
    mCityType = row.integer("CityType");
    mCityLevel = row.integer("CityLevel");
    mUpCost = row.integer("UpCost");
}

int32_t get_city_level_count(int32_t city) {
    const JXCityCsv* row = get_cfg_city_data(city);
    return row ? row->mCityLevel : 0;
}

std::optional<ItemCount> get_city_up_cost(int32_t city, int32_t level) {
    const JXCityUpCsv* step = get_cfg_city_up_data(city, level);
    if (!step || step->mUpCost == 0 || level >= get_city_level_count(city)) return std::nullopt;
    return ItemCount{get_const_whole(CIDEnum::cityUpCostId), step->mUpCost};
}

CityYield get_city_yield(const JXCityCsv& city, int32_t level, Governor governor, int32_t item) {
    const auto listed_in = [item](int32_t constant) {
        return std::ranges::count(get_const_values(constant), item) > 0;
    };
    const double base = city.get_base_yield(item);
    const double a_level = listed_in(CIDEnum::buildLvAddId) ? get_const_value(CIDEnum::buildLvAdd) : 0;
    const bool governed = governor != Governor::None && city.mRecomAppoint == 1 && listed_in(CIDEnum::buildHeroAddId);
    const GovernorRatios ratios = governed ? city.get_yield_more_ratio() : GovernorRatios{};
    const bool own_race = governor == Governor::OfItsRace;
    const double by_governor = own_race ? ratios.mRatio2 : ratios.mRatio1;
    return {.mOne = base,
            .mAll = base * (1 + by_governor + (level - 1) * a_level),
            .mAddH = base * ratios.mRatio1,
            .mAddR = own_race ? base * ratios.mRatio3 : 0,
            .mAddL = base * level * a_level,
            .mAddM = base * (by_governor + level * a_level)};
}

int64_t whole_part(double amount) { return static_cast<int64_t>(std::round(amount * 1e4) / 1e4); }

template void load_table<JXCityCsv>();
template void load_table<JXCityUpCsv>();
