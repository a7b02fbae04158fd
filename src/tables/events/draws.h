#pragma once

#include "tables/events/event_gift.h"

// The events in which the server draws: the goddess, the turntables and the tarot.

// The goddess ---------------------------------------------------------------------------------------------------------

inline constexpr int32_t kBlessingCoin = 108014;

struct ActCsvGoddessGift : ActCsvGift {
    static constexpr std::string_view kFile = "tables/activity/Config_GoddessGift.csv";
    void read(const CsvRow& row) { ActCsvGift::read(row, "Reward"); }
};
inline const std::vector<ActCsvGoddessGift>& cfg_goddess_gift() { return table_of<ActCsvGoddessGift>().rows(); }
inline const ActCsvGoddessGift* get_act_goddess_gift(int32_t gift) { return table_of<ActCsvGoddessGift>().find(gift); }

struct ActCsvGoddessReward {
    int32_t mRewardID = 0, mItemID = 0, mItemNum = 0, mProb = 0;
    int32_t mIdx = 0;  // its grade; 1 is the best

    static constexpr std::string_view kFile = "tables/activity/Config_GoddessLottery.csv";
    int32_t key() const { return mRewardID; }
    int32_t group() const { return mIdx; }
    void read(const CsvRow& row);
};
inline const std::vector<const ActCsvGoddessReward*>& get_act_goddess_reward(int32_t grade) {
    return table_of<ActCsvGoddessReward>().group(grade);
}

/// A milestone, 1 to 5.
struct ActCsvGoddessTask {
    int32_t mIdx = 0;
    int32_t mPara = 0;  // the blessings that reach it
    int32_t mItemID = 0, mItemNum = 0;

    static constexpr std::string_view kFile = "tables/activity/Config_Goddesstask.csv";
    int32_t key() const { return mIdx; }
    void read(const CsvRow& row);
};
inline const std::vector<ActCsvGoddessTask>& cfg_goddess_task() { return table_of<ActCsvGoddessTask>().rows(); }
inline const ActCsvGoddessTask* get_act_goddess_task(int32_t step) { return table_of<ActCsvGoddessTask>().find(step); }

// The turntables ------------------------------------------------------------------------------------------------------

inline constexpr int32_t kInnerSlots = 9, kOuterSlots = 12;  // the last inner one is the gate to the outer ring
enum WheelRing : int32_t { RING_INNER = 1, RING_OUTER = 2 };

/// The place of a prize's index on its wheel: 1 to 9 inside, 10 to 21 outside.
constexpr int32_t wheel_slot(int32_t index) {
    constexpr int32_t kSlots = kInnerSlots + kOuterSlots;
    return index % kSlots > 0 ? index % kSlots : kSlots;
}
constexpr bool is_inner_slot(int32_t index) { return wheel_slot(index) <= kInnerSlots; }

struct ActCsvTurntable {
    int32_t mActID = 0;
    int32_t mKeyID = 0, mKeyNum = 0;  // what a spin costs

    static constexpr std::string_view kFile = "tables/activity/Config_LuckyTurntable.csv";
    int32_t key() const { return mActID; }
    void read(const CsvRow& row);
};
inline const ActCsvTurntable* get_act_turntable_data(int32_t wheel) { return table_of<ActCsvTurntable>().find(wheel); }

struct ActCsvTurntableReward {
    int32_t mIdx = 0, mActID = 0;
    int32_t mType = 0;  // a WheelRing
    int32_t mTag = 0;
    std::vector<ItemCount> mReward;
    int32_t mProb = 0;

    bool is_grand_prize() const { return mTag == 2; }

    static constexpr std::string_view kFile = "tables/activity/Config_LuckyReward.csv";
    int32_t key() const { return mIdx; }
    int64_t group() const { return joined_key(mActID, mType); }
    bool valid() const { return mIdx > 0; }
    void read(const CsvRow& row);
};
/// In the order in which they lie on the wheel.
inline const std::vector<const ActCsvTurntableReward*>& get_act_turntable_reward(int32_t wheel, WheelRing ring) {
    return table_of<ActCsvTurntableReward>().group(joined_key(wheel, ring));
}
inline const ActCsvTurntableReward* get_act_turntable_reward1(int32_t index) {
    return table_of<ActCsvTurntableReward>().find(index);
}

struct ActCsvTurntableGift : ActCsvGift {
    static constexpr std::string_view kFile = "tables/activity/Config_LuckyGift.csv";
    int32_t group() const { return mActID; }
};
inline const std::vector<const ActCsvTurntableGift*>& get_act_turntable_gift(int32_t wheel) {
    return table_of<ActCsvTurntableGift>().group(wheel);
}
inline const ActCsvTurntableGift* get_act_turntable_gift_data(int32_t gift) {
    return table_of<ActCsvTurntableGift>().find(gift);
}

// The tarot -----------------------------------------------------------------------------------------------------------

ItemCount get_tarot_price();  // of one draw

struct ActCsvTarot {
    int32_t mRewID = 0;
    int32_t mPos = 0;      // on the board, from 1
    int32_t mPoolIdx = 0;  // the board
    std::vector<ItemCount> mReward;
    int32_t mProb = 0;

    static constexpr std::string_view kFile = "tables/activity/Config_TarotLottery.csv";
    int32_t key() const { return mRewID; }
    int32_t group() const { return mPoolIdx; }
    void read(const CsvRow& row);
};
inline const ActCsvTarot* get_act_tarot_data(int32_t prize) { return table_of<ActCsvTarot>().find(prize); }

struct ActCsvTarotGift {
    int32_t mGiftID = 0;
    int32_t mPrice = 0;  // diamonds
    std::vector<ItemCount> mReward;
    int32_t mDay = 0;
    int32_t mLimNum = 0;  // a day; with 0 it is never on sale
    std::string mText;

    static constexpr std::string_view kFile = "tables/activity/Config_TarotGift.csv";
    int32_t key() const { return mGiftID; }
    int32_t group() const { return mDay; }
    void read(const CsvRow& row);
};
inline const ActCsvTarotGift* get_act_tarot_gift(int32_t gift) { return table_of<ActCsvTarotGift>().find(gift); }
inline const std::vector<const ActCsvTarotGift*>& get_act_tarot_gift_cfg(int32_t day) {
    return table_of<ActCsvTarotGift>().group(day);
}

struct ActCsvTarotTask {
    int32_t mTaskID = 0, mTaskType = 0, mMaxProg = 0, mDay = 0;
    std::vector<ItemCount> mReward;
    std::string mText;

    static constexpr std::string_view kFile = "tables/activity/Config_TarotTask.csv";
    int32_t key() const { return mTaskID; }
    int32_t group() const { return mDay; }
    void read(const CsvRow& row);
};
inline const std::vector<const ActCsvTarotTask*>& get_act_tarot_task_cfg(int32_t day) {
    return table_of<ActCsvTarotTask>().group(day);
}
