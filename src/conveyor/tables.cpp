/*
 * Reads the conveyor's csv files and answers lookups in them. Fields, caves and cave toggles stay
 * in shared tables between load_all_conveyor_csv and clear_all_conveyor_csv, and the lookups by id
 * or group read those. Deals and a map's floors are read from file with every call. The floors'
 * file name comes from the map config, which has its own load and must be loaded before it.
 */
#include "conveyor/tables.h"

namespace {

struct CnyMapEntry : YJMapEntry {
    static constexpr std::string_view kFile = "tables/Conveyor/Config_CvyMap.csv";
};

std::string conveyor_file(const std::string& name) { return "tables/Conveyor/" + name + ".csv"; }

}  // namespace

std::vector<QvCrdDeal> load_conveyor_csv_deal(int32_t deal_kind) {
    // Kind 2 reads Config_CvyDeal2; zero or less means no deals and touches no file.
    if (deal_kind <= 0) return {};
    JexCsvUtil file;
    std::vector<QvCrdDeal> deals;
    // The test lowers the row before the body uses it: three rows give 2, 1, 0, and an empty file
    // ends at once.
    for (int row = file.LoadCsvTable(conveyor_file("Config_CvyDeal" + std::to_string(deal_kind))); row-- > 0;)
        deals.push_back(
            {file.GetInt32(row, "DealID"), file.GetDouble(row, "DealTime"), file.GetInt32(row, "CardKind")});
    return deals;
}

const std::vector<const CnyCavTogCsv*>& CnyCaveCsv::get_cave_toggles() const {
    return table_of<CnyCavTogCsv>().group(mGroup);
}

const CnyFieldCsv* CnyMapCsv::get_cnymap_field(int32_t slot) const { return get_conveyor_field(field_id(slot)); }

void load_conveyor_map_config() { table_of<CnyMapEntry>().load(); }

std::vector<CnyMapCsv> load_conveyor_csv_nml(int32_t map) {
    const CnyMapEntry* entry = table_of<CnyMapEntry>().find(map);
    std::vector<CnyMapCsv> floors;
    // A map without an entry in the config gets the floors of Config_CvyMap1.
    for (const JYMapCsv& floor : read_floors(conveyor_file(entry ? entry->file : "Config_CvyMap1")))
        floors.push_back({floor});
    return floors;
}

void load_all_conveyor_csv() {
    // The field table stands for all three: while it has rows, nothing is loaded again, so it must
    // be cleared together with the others.
    if (!table_of<CnyFieldCsv>().rows().empty()) return;
    table_of<CnyFieldCsv>().load();
    table_of<CnyCaveCsv>().load();
    table_of<CnyCavTogCsv>().load();
}

void clear_all_conveyor_csv() {
    table_of<CnyFieldCsv>().clear();
    table_of<CnyCaveCsv>().clear();
    table_of<CnyCavTogCsv>().clear();
}

const CnyFieldCsv* get_conveyor_field(int32_t field) { return table_of<CnyFieldCsv>().find(field); }
const CnyCaveCsv* get_cave_data(int32_t cave) { return table_of<CnyCaveCsv>().find(cave); }
