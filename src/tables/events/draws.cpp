/*
 * Fills the rows of the draw events: goddess, turntable and tarot, with their rewards, tasks and
 * gifts. Each read() copies its columns without checking or converting them further, so ids, days
 * and chances mean what the table says. The tarot price alone comes from the constant table.
 */
#include "tables/events/draws.h"

#include "tables/constant.h"

void ActCsvGoddessReward::read(const CsvRow& row) {
    mRewardID = row.integer("RewardId");
    mItemID = row.integer("ItemID");
    mItemNum = row.integer("ItemNum");
    mProb = row.integer("ProbaLottery");
    // Holds the grade here, but the row's own index in ActCsvGoddessTask and
    // ActCsvTurntableReward.
    mIdx = row.integer("Grade");
}

void ActCsvGoddessTask::read(const CsvRow& row) {
    mIdx = row.integer("index");
    mPara = row.integer("LotteryNum");
    mItemID = row.integer("ItemID");
    mItemNum = row.integer("ItemNum");
}

void ActCsvTurntable::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mKeyID = row.integer("ConsumeID");
    mKeyNum = row.integer("ConsumeNum");
}

void ActCsvTurntableReward::read(const CsvRow& row) {
    mIdx = row.integer("Index");
    mActID = row.integer("OperateID");
    mType = row.integer("Type");
    mTag = row.integer("Specialmark");
    // A list of items with counts from one cell, where the goddess rows have a single item in two
    // columns.
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mProb = row.integer("Probability");
}

ItemCount get_tarot_price() {
    constexpr int32_t kTarotPrice = 7920;
    // The constant's first cell is the item and its second the count; if the row is missing, both
    // are 0.
    return get_const_price(kTarotPrice);
}

void ActCsvTarot::read(const CsvRow& row) {
    mRewID = row.integer("RewardId");
    mPos = row.integer("Position");
    mPoolIdx = row.integer("JoinPool");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mProb = row.integer("ProbaLottery");
}

void ActCsvTarotGift::read(const CsvRow& row) {
    mGiftID = row.integer("GiftID");
    mPrice = row.integer("PayValue");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mDay = row.integer("UnlockDay");
    mLimNum = row.integer("LimitsPur");
    mText = row.text("Text");
}

void ActCsvTarotTask::read(const CsvRow& row) {
    mTaskID = row.integer("TaskID");
    mTaskType = row.integer("TaskType");
    mMaxProg = row.integer("TaskValue");
    mDay = row.integer("UnlockDay");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mText = row.text("Text");
}
