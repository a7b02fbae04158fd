#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// Small tables about the player's own account.

struct UserCsvLV {
    int32_t mPlayerLv = 0;
    int32_t mPlayerEXP = 0;   // from this level to the next
    int32_t mPlayerEXPA = 0;  // in all up to this level

    static constexpr std::string_view kFile = "tables/Config_Player.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mPlayerLv; }
    void read(const CsvRow& row);
};
inline const UserCsvLV* get_userLV_cfg(int32_t level) { return table_of<UserCsvLV>().find(level); }

/// The mine in the city, by level.
struct CastleCsvMine {
    int32_t mMineLv = 0;
    int32_t mMinerNum = 0;
    int32_t mYield = 0;  // of one miner in a day
    int32_t mLvUpCost1 = 0, mLvUpCost2 = 0;
    int32_t mReserves = 0;  // the most that it stores

    static constexpr std::string_view kFile = "tables/Config_MainMine.csv";
    int32_t key() const { return mMineLv; }
    void read(const CsvRow& row);
    std::vector<ItemCount> getCostItems() const;  // of the next level
};
/// An unknown level answers with the last one.
const CastleCsvMine* get_castle_mine(int32_t level);

/// A frame that the player puts round the own picture.
struct HeadFrameCsv {
    int32_t mHeadFrameId = 0;
    std::string mHeadFrameName;
    std::string mHeadFrameIco = "0.png";

    static constexpr std::string_view kFile = "tables/Config_PictureFrame.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mHeadFrameId; }
    void read(const CsvRow& row);
    std::string get_head_frame() const { return "icons/icnheadFrame/" + mHeadFrameIco; }
};
const HeadFrameCsv& get_frame_of(int32_t frame);  // a nameless, empty one for an unknown id

/// What the player's next quick idle of the day costs; free ones don't count.
struct FastGuajiCsv {
    int32_t mUseCount = 0;
    std::vector<ItemCount> mUseCost;

    static constexpr std::string_view kFile = "tables/Config_QuickHang.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mUseCount; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getCost() const { return mUseCost; }
};
inline const FastGuajiCsv* get_fast_guaji(int32_t use) { return table_of<FastGuajiCsv>().find(use); }
