#pragma once

#include <string>
#include <vector>

#include "tables/gifts/reward_groups.h"
#include "tables/table.h"

// Offers that come and go. What is sold has the id of a product of the price chart.

/// A pack that is offered to one player for some hours.
struct GiftCsvLimitReward {
    int32_t mID = 0;
    int32_t mType = 0, mParam = 0;  // the progress with which it comes
    std::string mText;
    int32_t mLimit = 0;
    RewardGroups mReward;
    int32_t mTime = 0;  // seconds

    static constexpr std::string_view kFile = "tables/gift/Config_RewardTime.csv";
    int32_t key() const { return mID; }
    bool valid() const { return mID > 0; }
    void read(const CsvRow& row);
};

/// A card of the limited-time selection.
struct GiftCsvXSJX {
    int32_t mID = 0, mTimes = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/gift/Config_Selected.csv";
    int32_t key() const { return mID; }
    void read(const CsvRow& row);
};

/// Four boxes of ten heroes: one is free, the others are sold together.
struct GiftCsvSLZX {
    int32_t mGiftID = 0;
    int32_t mCount = 0;             // what they would cost otherwise
    RewardGroups mReward;           // the boxes; an entry is a hero and its grade
    int32_t mType = 0, mParam = 0;  // the free one needs this main stage, whatever the type

    static constexpr std::string_view kFile = "tables/gift/Config_Optional.csv";
    int32_t key() const { return mGiftID; }
    bool valid() const { return mGiftID > 0; }
    void read(const CsvRow& row);
};

/// A step of the rewards for being online.
struct GiftCsvOnline {
    int32_t mIdx = 0;
    int32_t mItemID = 0, mItemNum = 0;
    int32_t mDelayTime = 0;  // seconds after the step before

    static constexpr std::string_view kFile = "tables/gift/Config_OnlineRewards.csv";
    int32_t key() const { return mIdx; }
    bool valid() const { return mIdx > 0; }
    void read(const CsvRow& row);
};

/// Something that may lie in the blind box.
struct GiftCsvBlindBox {
    static constexpr int32_t kSpecial = 1;

    int32_t mGiftID = 0;  // the first row's is the box's product
    int32_t mLvMin = 0, mLvMax = 0;
    int32_t mItemID = 0, mItemNum = 0, mItemType = 0;
    int32_t mProp = 0;       // its weight
    int32_t mDelayTime = 0;  // seconds until the next box

    static constexpr std::string_view kFile = "tables/gift/Config_BlindBox.csv";
    int32_t key() const { return mGiftID; }
    int32_t group() const { return mItemType; }
    void read(const CsvRow& row);
};

const GiftCsvLimitReward* get_limit_sel_gift(int32_t product);
const std::vector<GiftCsvXSJX>& cfg_gift_xsjx();
const GiftCsvSLZX* get_gift_slzx();  // the first row; none in an empty table

const std::vector<GiftCsvOnline>& cfg_gift_online();
/// Seconds online that so many steps take together.
int32_t get_online_step_time(size_t steps);
size_t count_online_steps(double seconds);  // that are reached by then

const std::vector<GiftCsvBlindBox>& cfg_gift_blind_box();
int32_t get_blind_box_product();  // 0 without rows
bool checkIsSpecialItem(int32_t item);

void load_limit_sel_gift();
void load_gift_xsjx();
void load_gift_slzx();
void load_gift_online();
void load_gift_blind_box();
