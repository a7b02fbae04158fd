#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// The events at the hall's upper right: the colour-star plan, the race for who spends most, the festival.

/// A mission of the plan.
struct QvCaiPlanCFG {
    int32_t mMisID = 0, mMisTy = 0;
    int32_t mGoto = 0;   // a system
    int32_t mPlans = 0;  // its group
    int32_t mMisLv = 0;
    double mParas = 0;  // its target
    std::string mDesc;
    std::vector<ItemCount> mPrzes;

    bool can_run_goto() const { return mMisTy != 1; }

    static constexpr std::string_view kFile = "tables/activity/Config_Plan15starM.csv";
    int32_t key() const { return mMisID; }
    int32_t group() const { return mPlans; }
    void read(const CsvRow& row);
};
inline const std::vector<const QvCaiPlanCFG*>& get_cai_plan_inf(int32_t plan) {
    return table_of<QvCaiPlanCFG>().group(plan);
}
inline const QvCaiPlanCFG* get_cai_mission(int32_t mission) { return table_of<QvCaiPlanCFG>().find(mission); }

/// A group of missions: a tab of the plan's window.
struct CaiPlanTag {
    int32_t mPlanId = 0;
    int32_t mPlanType = 0;  // the points that its missions bring
    std::string mName;

    static constexpr std::string_view kFile = "tables/activity/Config_Plan15starTag.csv";
    int32_t key() const { return mPlanId; }
    void read(const CsvRow& row);
};

/// What so many of something earn: points of a type in the plan, a kind of spending in the race.
struct EventThreshold {
    int32_t mKind = 0, mNeeded = 0;
    std::vector<ItemCount> mReward;

    int64_t key() const { return joined_key(mKind, mNeeded); }
    int32_t group() const { return mKind; }
    void read(const CsvRow& row);
};
struct CaiPlanBox : EventThreshold {
    static constexpr std::string_view kFile = "tables/activity/Config_Plan15starBox.csv";
};
struct SpendTier : EventThreshold {
    static constexpr std::string_view kFile = "tables/activity/Config_RankUse.csv";
};

enum SpendLine : int32_t {
    RNK_TYPE_USE1 = 1,  // diamonds
    RNK_TYPE_USE2 = 2,  // draws for a hero of one's choice
    RNK_TYPE_USE3 = 3,  // wishes at the well
};
/// What the race says of a kind of spending.
struct SpendWords {
    int32_t mKind = 0;
    std::string mLine;  // what counts
    std::string mTier;  // so much of it, with %d

    static constexpr std::string_view kFile = "tables/activity/Config_RankUseWords.csv";
    int32_t key() const { return mKind; }
    void read(const CsvRow& row);
};

enum FestivalShopKind : int32_t { SHOP_ONE_YUAN = 1, SHOP_GM = 2 };

struct FestivalGoods {
    int32_t mGiftID = 0;  // in the shop for one yuan, the product
    int32_t mShop = 0;
    std::string mName;
    int32_t mPrice = 0;  // diamonds
    int32_t mLimit = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/activity/Config_FestivalShop.csv";
    int32_t key() const { return mGiftID; }
    int32_t group() const { return mShop; }
    void read(const CsvRow& row);
};

/// What can be made of the festival's voucher fragments.
struct FragmentTrade {
    int32_t mOpt = 0;  // a VoucherOpt
    ItemCount mCost;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/activity/Config_FestivalVoucher.csv";
    int32_t key() const { return mOpt; }
    void read(const CsvRow& row);
};
