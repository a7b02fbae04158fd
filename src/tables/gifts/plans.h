#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// What is bought once and pays for a long time.

/// How the gifts' tables measure a player's progress.
enum GiftProgress : int32_t { GIFT_BY_STAGE = 1, GIFT_BY_LEVEL = 2 };

/// A milestone of the growth fund.
struct GiftCsvFund {
    int32_t mGiftID = 0;  // the first row's is the fund's product
    int32_t mIdx = 0;
    std::vector<ItemCount> mReward;
    int32_t mType = 0, mParam = 0;  // a GiftProgress, and how much of it

    static constexpr std::string_view kFile = "tables/gift/Config_Fund.csv";
    int32_t key() const { return mIdx; }
    bool valid() const { return mGiftID > 0; }
    void read(const CsvRow& row);
};

/// One day of an investment plan.
struct GiftCsvTouZi {
    int32_t mGiftID = 0;  // that of a plan's first row is its product
    int32_t mType = 0;    // the plan
    int32_t mMonth = 0, mDay = 0;
    int32_t mCfgID = 0, mCount = 0;

    static constexpr std::string_view kFile = "tables/gift/Config_Investment.csv";
    int64_t key() const { return joined_key(mType, mMonth, mDay); }
    int32_t group() const { return mType; }
    void read(const CsvRow& row);
};
inline constexpr int32_t kInvestmentPlans[] = {1, 2};

/// The subscription, the lifetime card and the super privilege.
struct PrivilegeGiftCsv {
    int32_t mGiftID = 0;
    std::vector<ItemCount> mReward, mDaily;  // at once, and on every day that it lasts
    int32_t mDays = 0;                       // 0: for ever

    static constexpr std::string_view kFile = "tables/gift/Config_PrivilegeGift.csv";
    int32_t key() const { return mGiftID; }
    void read(const CsvRow& row);
};
inline constexpr int32_t kSubscriptionGift = 260001, kLifetimeGift = 260002;

const std::vector<GiftCsvFund>& cfg_gift_fund();
int32_t get_fund_product();  // 0 without rows

const std::vector<const GiftCsvTouZi*>& get_touzi_gift_data(int32_t plan);
int32_t get_touzi_product(int32_t plan);  // 0 without rows
/// The days of a stage; for one that has none, those of the plan's highest.
std::vector<const GiftCsvTouZi*> get_touzi_days(int32_t plan, int32_t stage);

const PrivilegeGiftCsv* get_privilege_gift(int32_t product);

void load_gift_fund();
void load_touzi_gift();
void load_privilege_gifts();
