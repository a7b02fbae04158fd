#include "tables/events/entries.h"

void QvCaiPlanCFG::read(const CsvRow& row) {
    mMisID = row.integer("MissionID");
    mMisTy = row.integer("MissionType");
    mGoto = row.integer("SysGoto");
    mPlans = row.integer("PlanID");
    mMisLv = row.integer("MissionLv");
    mParas = row.real("MissionPara");
    mDesc = row.text("MissionDesc");
    mPrzes = get_csv_id_count_arry(row, "MissionRwd");
}

void CaiPlanTag::read(const CsvRow& row) {
    mPlanId = row.integer("PlanID");
    mPlanType = row.integer("PlanType");
    mName = row.text("Name");
}

void EventThreshold::read(const CsvRow& row) {
    mKind = row.integer("Kind");
    mNeeded = row.integer("Needed");
    mReward = get_csv_id_count_arry(row, "Reward");
}

void SpendWords::read(const CsvRow& row) {
    mKind = row.integer("Kind");
    mLine = row.text("Line");
    mTier = row.text("Tier");
}

void FestivalGoods::read(const CsvRow& row) {
    mGiftID = row.integer("GiftId");
    mShop = row.integer("Shop");
    mName = row.text("Name");
    mPrice = row.integer("Price");
    mLimit = row.integer("Limit");
    mReward = get_csv_id_count_arry(row, "Reward");
}

void FragmentTrade::read(const CsvRow& row) {
    mOpt = row.integer("Opt");
    mCost = get_csv_one_id_num(row, "Cost");
    mReward = get_csv_id_count_arry(row, "Reward");
}
