#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What the mall sells. The `mID` of cards, passes and packs is a product of the price chart.

/// A card that gives something every day, by its type and level.
struct MallCsvMonthCard {
    int32_t mID = 0;
    int32_t mCardType = 0, mMonCrdLv = 1;
    std::vector<ItemCount> mImmedRew, mDailyRew;
    int32_t mDuration = 0;  // days

    static constexpr std::string_view kFile = "tables/Config_MonthCard.csv";
    int64_t key() const { return joined_key(mCardType, mMonCrdLv); }
    int32_t group() const { return mCardType; }
    void read(const CsvRow& row);

    bool is_forever() const { return mDuration < 1; }
};

/// One level of a season of the activity pass. Its place among the season's rows is its level.
struct MallCsvPassCard {
    int32_t mID = 0;  // the first row's is the season's advanced pass
    int32_t mCardLv = 0;
    int32_t mNeedNum = 0;
    int32_t mPointLv = 0;
    int32_t mPoint = 0;                                   // at which this level is left
    std::vector<ItemCount> mReward1, mReward2, mReward3;  // free, advanced, for an advert
    std::vector<int32_t> mPrice;

    static constexpr std::string_view kFile = "tables/Config_PassCard.csv";
    int64_t key() const { return joined_key(mCardLv, mPointLv); }
    int32_t group() const { return mCardLv; }
    void read(const CsvRow& row);

    int32_t price() const { return number_at(mPrice, 1); }  // of the level, in diamonds
};
using PassRows = std::vector<const MallCsvPassCard*>;

/// A pack of diamonds.
struct MallCsvGiftMall {
    int32_t mID = 0;
    int32_t mType = 0, mTime = 0;
    std::string mName;
    int32_t mMaxNum = 0, mItemFlag = 0;
    std::vector<ItemCount> mReward, mEarnPoints;

    static constexpr std::string_view kFile = "tables/Config_GiftMall.csv";
    int32_t key() const { return mID; }
    void read(const CsvRow& row);

    int64_t diamonds() const { return mReward.empty() ? 0 : mReward.front().mCount; }
};

/// A money tree: the gold of each kind of shake.
struct MallCsvCashCow {
    int32_t mID = 0;
    int32_t mOpenCdt = 0;  // the stage from which it is the player's
    int32_t mCoin1 = 0, mCoin2 = 0, mCoin3 = 0;

    static constexpr std::string_view kFile = "tables/Config_CoinTree.csv";
    int32_t key() const { return mID; }
    bool valid() const { return mID > 0; }
    void read(const CsvRow& row);

    int32_t gold(int32_t kind) const { return kind == 0 ? mCoin1 : kind == 1 ? mCoin2 : kind == 2 ? mCoin3 : 0; }
};

/// Without a level, or with one that has no row, the type's last row.
const MallCsvMonthCard* get_monthCard_data(int32_t type, std::optional<int32_t> level = {});
/// Empty for a season without rows.
const PassRows& get_passCard_data(int32_t season);
const std::vector<MallCsvGiftMall>& get_mall_gift_tbl();
const MallCsvGiftMall* get_giftmall_data(int32_t product);
const MallCsvCashCow* get_cash_cow_data(int32_t tree);

/// In diamonds; the first kind is free.
int32_t get_shake_price(int32_t kind);
/// The two hours of the day at which the tree is full again.
std::vector<int32_t> get_cash_cow_hours();

/// The two ways to buy the member privilege.
struct PrivilegeOffer {
    int32_t days = 0, product = 0;
};
std::vector<PrivilegeOffer> get_privilege_offers();
constexpr int32_t getMemPriAddNum() { return 3; }  // days that the first purchase adds

/// At a season's end its levels can be bought: in the mall as many as the player likes. The pass's own window shows how
/// they are earned, and sells the next one only when hardly any time is left for that.
inline constexpr int64_t PassCardLvTime = 7 * 86'400, kNextPassLevelTime = 3 * 86'400;

void load_month_card();
void load_pass_card();
void load_gift_mall();
void load_cash_cow();
