/*
 * Reads upgrade levels, unit pools and battle constants for tower defence, and turns an upgrade
 * into the text forms a battle takes. Upgrades are found by id and level joined into one key. The
 * constants' row type stays private to this source, so callers reach its values only through
 * `get_td_const`.
 */
#include "tables/tower_defence/units.h"

#include "base/cells.h"
#include "base/format.h"
#include "base/json.h"
#include "base/text.h"
#include "tables/property.h"

namespace {

struct TdConstCsv {
    std::string mKey;
    TdConst values;

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_Const.csv";
    const std::string& key() const { return mKey; }
    void read(const CsvRow& row) {
        mKey = row.text("Key");
        values = {row.real("Value1"), row.real("Value2")};
    }
};

}  // namespace

void TdUpCsv::read(const CsvRow& row) {
    mUpID = row.integer("UpID");
    mLevel = row.integer("Level");
    mCosts = row.integer("Costs");
    mBonus = row.real("Bonus");
    mProps = row.text("Props");
}

std::string TdUpCsv::bonus_attributes() const {
    // Life and attack get the same share, written with three decimals: a bonus of 0.25 goes out as
    // 0.250 in both entries.
    return format_text("%d,%.3f,3,4|%d,%.3f,3,4", {int{PROP_MaxHP}, mBonus, int{PROP_Attack}, mBonus});
}

std::string TdUpCsv::build_prop_value() const {
    Json::List properties;
    for (const auto& entry : string_split(mProps, "|")) {
        const std::vector<double> pair = split_strs_to_number(entry, ',');
        // Entries with fewer than two numbers are left out: "5,120|7" gives a single object with
        // `mID` 5 and `mVal` 120. The id is cut to a whole number, while the value stays a double.
        if (pair.size() >= 2) properties.push_back(Json::Fields{{"mID", static_cast<int>(pair[0])}, {"mVal", pair[1]}});
    }
    return Json(std::move(properties)).dump();
}

void TdPoolCsv::read(const CsvRow& row) {
    mPoolID = row.integer("PoolID");
    mKinds = get_csv_num_arry(row, "Kinds");
    mBanned = get_csv_num_arry(row, "Banned");
}

void load_td_up_cost() { table_of<TdUpCsv>().load(); }
void load_td_crdpol_cfg() { table_of<TdPoolCsv>().load(); }
void load_td_config() { table_of<TdConstCsv>().load(); }

const TdUpCsv* get_td_up_prop(int32_t upgrade, int32_t level) {
    return table_of<TdUpCsv>().find(joined_key(upgrade, level));
}

const TdPoolCsv* get_td_pool(int32_t pool) { return table_of<TdPoolCsv>().find(pool); }

TdConst get_td_const(std::string_view key) {
    // The rows are keyed by `std::string`, so the view is copied into one for the lookup.
    const TdConstCsv* row = table_of<TdConstCsv>().find(std::string(key));
    return row ? row->values : TdConst{};
}
