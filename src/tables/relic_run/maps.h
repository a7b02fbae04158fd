#pragma once

#include <array>
#include <string>

#include "base/cells.h"
#include "tables/table.h"

struct CopyBatCsv;

// The relic run is played on a map of floors, stacked from the bottom up. Each has five places for rooms.

inline constexpr std::string_view kRoomPictures = "batCnvey/cvyicon/";

struct JYFieldCsv {
    int32_t mFieldId = 0;
    std::string mFieldNm, mFieldDes;
    std::string mFieldBkg, mFieldImg;
    SkeletonCell mFieldAni;
    int32_t mFieldEvn = 0;  // a YIJ_EVN_…
    double mFieldArg = 0;   // of a battle: its copy
    double mDiffCoef = 1;
    int32_t mDealKind = 0;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJField.csv";
    int32_t key() const { return mFieldId; }
    void read(const CsvRow& row);

    double get_field_diff() const { return mDiffCoef; }
    bool is_gif_field() const { return !mFieldAni.mAtls.empty(); }
    // Pictures; "" where it has none
    std::string get_floor_bkg() const;
    std::string get_floor_img() const;
    std::string get_floor_gif() const;

    bool is_copy_field() const;
    int32_t get_field_cpy_id() const { return is_copy_field() ? static_cast<int32_t>(mFieldArg) : 0; }
    const CopyBatCsv* get_field_copy_cfg() const;
};

/// One floor.
struct JYMapCsv {
    int32_t mCnyFloor = 0;              // as the file counts; a floor's number is its place in the list
    std::array<int32_t, 5> mMapItem{};  // its rooms; 0: none there
    std::string mFloorImg;
    int32_t mSingle = 0;  // the place of its only room

    void read(const CsvRow& row);

    int32_t get_item_count() const { return static_cast<int32_t>(mMapItem.size()); }
    int32_t field_id(int32_t slot) const;  // from 1
    const JYFieldCsv* get_cnymap_field(int32_t slot) const;
    bool is_single_room() const { return mSingle > 0; }
    int32_t get_single_room_id() const { return mSingle; }
    std::string get_floor_img() const;
};

/// What the player may do in a cave.
struct YJCavTogCsv {
    int32_t mTogId = 0, mTogGrp = 0;
    int32_t mTogOp = 0;  // what the server makes of it
    std::string mTogDes, mTogTip;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJMstTg.csv";
    int32_t key() const { return mTogId; }
    int32_t group() const { return mTogGrp; }
    void read(const CsvRow& row);
};

struct JYCaveCsv {
    int32_t mCaveId = 0, mGroup = 0;
    std::string mCaveDes;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJMst.csv";
    int32_t key() const { return mCaveId; }
    void read(const CsvRow& row);

    const std::vector<const YJCavTogCsv*>& get_cave_toggles() const;
};

/// The file in which a map's floors stand.
struct YJMapEntry {
    int32_t id = 0;
    std::string file;

    static constexpr std::string_view kFile = "tables/yjyj/Config_YJMap.csv";
    int32_t key() const { return id; }
    bool valid() const { return !file.empty(); }
    void read(const CsvRow& row);
};
void load_yiji_map_config();

/// Read anew with every call, the lowest floor first. An unknown map is the first one.
std::vector<JYMapCsv> load_yiji_csv_nml(int32_t map);
/// The same for any file of floors, which lists the top one first.
std::vector<JYMapCsv> read_floors(std::string_view path);

// Rooms, caves and their options are loaded when somebody needs them, and forgotten whenever all tables are loaded.
void load_all_yiji_csv();
void clear_all_yiji_csv();
const JYFieldCsv* get_yiji_field(int32_t field);
const JYCaveCsv* get_cave_yj_data(int32_t cave);
