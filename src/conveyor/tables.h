#pragma once

#include "tables/relic_run/maps.h"

// The conveyor's maps, rooms and caves have the columns of the relic run's, in files of their own.

inline constexpr int32_t ROW_ICN_NUM = 5;
enum ConveyorRoomEvent : int32_t {
    CNY_EVN_BATTLE = 1,
    CNY_EVN_SHOP = 2,
    CNY_EVN_BLOOD = 3,  // life and energy
    CNY_EVN_BOX = 4,
    CNY_EVN_CAVE = 5,
};

/// When a card of which kind is dealt.
struct QvCrdDeal {
    int32_t mDealID = 0;
    double mDealTM = 0;
    int32_t mCrdKind = 0;
};
/// Read anew with every call, the file's last row first.
std::vector<QvCrdDeal> load_conveyor_csv_deal(int32_t deal_kind);

struct CnyFieldCsv : JYFieldCsv {
    static constexpr std::string_view kFile = "tables/Conveyor/Config_CvyField.csv";
    std::vector<QvCrdDeal> get_card_deal() const { return load_conveyor_csv_deal(mDealKind); }
};

struct CnyCavTogCsv : YJCavTogCsv {
    static constexpr std::string_view kFile = "tables/Conveyor/Config_CvyMstTg.csv";
};

struct CnyCaveCsv : JYCaveCsv {
    static constexpr std::string_view kFile = "tables/Conveyor/Config_CvyMst.csv";
    const std::vector<const CnyCavTogCsv*>& get_cave_toggles() const;
};

struct CnyMapCsv : JYMapCsv {
    const CnyFieldCsv* get_cnymap_field(int32_t slot) const;
};

void load_conveyor_map_config();
std::vector<CnyMapCsv> load_conveyor_csv_nml(int32_t map);
void load_all_conveyor_csv();
void clear_all_conveyor_csv();
const CnyFieldCsv* get_conveyor_field(int32_t field);
const CnyCaveCsv* get_cave_data(int32_t cave);
