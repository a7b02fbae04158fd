#pragma once

#include <map>

#include "tables/events/event_gift.h"
#include "tables/special_items.h"

// The patrol: its token, what a step can bring, its gifts and its rewards for top-ups.

inline constexpr int32_t MAX_PROG = 10;                       // patrols that fill the bar
inline constexpr ItemCount kFullBarPrize{ITEM_ACTCOIN2, 10};  // medals

struct ActCsvXunShi {
    int32_t mActID = 0;
    int32_t mCoinID = 0, mCoinNum = 0;
    std::map<int32_t, int64_t> mKeyNum;  // by chest of the tasks: the tokens in it
    int32_t mPoolID = 0;                 // of the treasury
    int32_t mStartTime = 0, mActTime = 0;

    static constexpr std::string_view kFile = "tables/Config_Patrol.csv";
    int32_t key() const { return mActID; }
    void read(const CsvRow& row);
};
inline const ActCsvXunShi* get_act_xunshi_data(int32_t activity) { return table_of<ActCsvXunShi>().find(activity); }

struct ActCsvXunShiGift : ActCsvGift {
    static constexpr std::string_view kFile = "tables/Config_PatrolGift.csv";
    bool valid() const { return mGiftID > 0; }
};
inline const std::vector<ActCsvXunShiGift>& cfg_xun_shi_gift() { return table_of<ActCsvXunShiGift>().rows(); }
inline const ActCsvXunShiGift* get_act_xunshi_gift(int32_t gift) { return table_of<ActCsvXunShiGift>().find(gift); }

struct ActCsvXunShiReward {
    int32_t mIdx = 0;
    int32_t mNeedLv = 0;  // the player's title
    int32_t mCfgID = 0, mCount = 0;
    int32_t mProb = 0;  // of 10,000

    static constexpr std::string_view kFile = "tables/Config_PatrolReward.csv";
    int32_t key() const { return mIdx; }
    int32_t group() const { return mNeedLv; }
    bool valid() const { return mNeedLv > 0; }
    void read(const CsvRow& row);
};
inline const std::vector<const ActCsvXunShiReward*>& get_act_xunshi_reward(int32_t title) {
    return table_of<ActCsvXunShiReward>().group(title);
}

struct ActCsvXunShiTH {
    int32_t mID = 0;
    std::vector<ItemCount> mReward;
    int32_t mCount = 0;  // yuan

    static constexpr std::string_view kFile = "tables/Config_PatrolRecharge.csv";
    int32_t key() const { return mID; }
    void read(const CsvRow& row);
};
/// The first one is the chest of the day.
inline const std::vector<ActCsvXunShiTH>& cfg_xun_shi_th() { return table_of<ActCsvXunShiTH>().rows(); }
