#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// The treasure hunt: layer after layer of covered cells, which keys turn.
struct ActCsvTreasure {
    int32_t mActID = 0;
    int32_t mRewardID1 = 0, mRewardID2 = 0;  // item pools: of most layers, and of every tenth
    int32_t mRewardNum = 0;
    int32_t mKeyID = 0;
    std::map<int32_t, int64_t> mKeyNum;  // what the tasks' chests hold of them, by chest
    int32_t mCoinID = 0;
    int32_t mProb2 = 0, mProb5 = 0;
    int32_t mStartTime = 0, mEndTime = 0;

    static constexpr std::string_view kFile = "tables/Config_MatrixDraw.csv";
    int32_t key() const { return mActID; }
    void read(const CsvRow& row);

    int32_t pool_of(int32_t layer) const { return layer > 0 && layer % 10 == 0 ? mRewardID2 : mRewardID1; }
    /// How many of this treasure the layer hides; 0 for one that it doesn't offer.
    int32_t count_of(int32_t treasure, int32_t layer) const;
};
const ActCsvTreasure* get_yiji_xunbao_data(int32_t activity);

/// A pack of the hunt's special offer.
struct ActCsvTreasureGift {
    int32_t mGiftID = 0, mGiftType = 0;
    std::string mGiftNm;
    int32_t mGiftPrice = 0;
    int32_t mLimitTime = 0;  // 0: as often as he likes
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/activity/Config_MatrixDrawGift.csv";
    int32_t key() const { return mGiftID; }
    void read(const CsvRow& row);
};
const ActCsvTreasureGift* get_act_treasure_gift(int32_t gift);
const std::vector<ActCsvTreasureGift>& cfg_treasure_gift();
const ActCsvTreasureGift* get_free_treasure_box();  // the first row, where that costs nothing
