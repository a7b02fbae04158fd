#pragma once

#include <string>
#include <vector>

#include "tables/gifts/reward_groups.h"
#include "tables/table.h"

// Packs that come anew. Their ids are products of the price chart.

/// A pack that can be had so often in a day, a week or a month.
struct GiftCsvDailyRed {
    int32_t mID = 0;
    int32_t mType = 0;  // its page
    int32_t mTime = 0;
    std::string mName;
    int32_t mMaxNum = 0, mItemFlag = 0;
    RewardGroups mReward;
    std::vector<ItemCount> mEarnPoints;
    int32_t mShowType = 0, mShowParam = 0;  // shown from this stage (1) or level (2) on

    static constexpr std::string_view kFile = "tables/gift/Config_GiftReward.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mType; }
    bool valid() const { return mID > 0; }
    void read(const CsvRow& row);

    std::vector<ItemCount> rewards(const std::vector<int32_t>& chosen = {}) const {
        return pick_rewards(mReward, chosen);
    }
};

/// A page of the limited packs' window.
struct LimitPageCsv {
    int32_t mSysId = 0;  // must be open
    int32_t mGiftType = 0, mRedId = 0;
    std::string mTitle, mMyIMG;

    static constexpr std::string_view kFile = "tables/shopPage/page_limit_packge.csv";
    int32_t key() const { return mGiftType; }
    void read(const CsvRow& row);
};

/// What a pack of the daily selection gives besides, while this hero is picked. Each hero has three rows.
struct GiftCsvMRJX {
    int32_t mIdx = 0;
    int32_t mCfgID = 0;  // the hero
    int32_t mGiftID = 0;
    int32_t mItemID = 0, mItemNum = 0;

    static constexpr std::string_view kFile = "tables/gift/Config_OptionalHero.csv";
    int32_t key() const { return mIdx; }
    int32_t group() const { return mCfgID; }
    bool valid() const { return mIdx > 0; }
    void read(const CsvRow& row);
};

/// A deal of one day.
struct GiftCsvBuyDaily {
    int32_t mIdx = 0;
    int32_t mDays = 0;                  // since the role was made
    int32_t mCdtShow = 0, mCdtBuy = 0;  // main stages
    int32_t mNumBuy = 0;
    std::vector<ItemCount> mReward;
    int32_t mPrices = 0;
    std::string mGifName;

    static constexpr std::string_view kFile = "tables/gift/Config_DaydayBuy.csv";
    int32_t key() const { return mIdx; }
    int32_t group() const { return mDays; }
    void read(const CsvRow& row);
};

const GiftCsvDailyRed* get_gift_daily_red(int32_t product);
const std::vector<const GiftCsvDailyRed*>& get_gift_daily_reward(int32_t page);
const std::vector<LimitPageCsv>& get_limit_pages();

const std::vector<GiftCsvMRJX>& cfg_gift_mrjx_data();
const std::vector<const GiftCsvMRJX*>& get_gift_mrjx(int32_t hero);
std::vector<int32_t> get_mrjx_heroes();  // who can be picked

const std::vector<const GiftCsvBuyDaily*>& get_daily_buy_gift_data(int32_t days);  // all of a day
const GiftCsvBuyDaily* get_gift_daily_buy_data(int32_t product);                   // the one that it sells

void load_gift_daily_red();
void load_gift_mrjx();
void load_daily_buy_gift();
