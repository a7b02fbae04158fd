#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

inline constexpr int32_t DRAGON_OFF = 20600;  // and 1 to 5: the dragons' kinds
inline constexpr int32_t kDragons = 5;

/// One of the five dragons that take turns on the territory's map.
struct DragonEntryCsv {
    int32_t mDragonKND = 0;
    std::string mChalName, mDragonDesc, mRecomOccu;
    int32_t mUnlockLv = 0, mClgNum = 0, mClockSec = 180, mCopyId = 0, mTextID = 0;
    int32_t mDamageBonus = 0;  // percent, for heroes of the race that the server names
    std::string mBossCFG, mBehvCFG, mDragonBg, mDragonPic;
    int32_t mBkgMP3 = 0, mSndOpen = 0, mSndLock = 0;
    std::vector<int32_t> mSkillId;
    std::vector<std::string> mDResTable;  // the stem of its icon, the ground of its row, the outline of its words
    std::string mDragonTxt1, mDragonTxt2;

    static constexpr std::string_view kFile = "tables/Config_Dragons.csv";
    int32_t key() const { return mDragonKND; }
    void read(const CsvRow& row);

    std::string getTopRes(bool isOpen) const {
        return "land/common/new/" + number_at(mDResTable, 0) + (isOpen ? "02.png" : "01.png");
    }
    std::string getDragonBg() const { return "boss/" + mDragonBg + ".png"; }
    std::string getDragonPic() const { return "boss/" + mDragonPic + ".png"; }
    std::string getAnimateName() const { return number_at(mDResTable, 0) + "02"; }
    std::string getDetailBg() const { return "land/common/new/" + number_at(mDResTable, 1) + ".png"; }
    std::string getTxtOutlineColor() const { return number_at(mDResTable, 2); }
};

inline const DragonEntryCsv* get_dragon_csv(int32_t kind) { return table_of<DragonEntryCsv>().find(kind); }

/// Which dragon is out on this day of the server, 1 to 5.
int32_t get_dragon_turn(int32_t server_day);
const DragonEntryCsv* get_next_dragon(int32_t kind);  // after the last comes the first

/// What the ranks from one to another get when a dragon leaves.
struct DragonRankCsv {
    int32_t mRank1 = 0, mRank2 = 0;  // 0: and all that follow
    std::vector<ItemCount> mRewards;
    std::string mRankStr;

    static constexpr std::string_view kFile = "tables/Config_DragonsRank.csv";
    int32_t key() const { return mRank1; }
    void read(const CsvRow& row);
};
const std::vector<DragonRankCsv>& get_dragon_rank_cfg();
const DragonRankCsv* get_dragon_rank_of(int32_t rank);  // the last row where none holds it
