#include "tables/activity/celebration.h"

#include <map>

#include "tables/battle_paths.h"
#include "tables/constant.h"

namespace {

constexpr int32_t kPeriodsWithConstants = 3, kFirstPyramidCost = 7901, kFirstHelpHero = 7904;

const ConstCsv* constant_of_period(int32_t first, int32_t period) {
    return period >= 1 && period <= kPeriodsWithConstants ? get_const_of(first + period - 1) : nullptr;
}

}  // namespace

void ActCsvSthOfferReward::read(const CsvRow& row) {
    mTaskID = row.integer("TaskId");
    mMonth = row.integer("CelebrPhase");
    mDay = row.integer("ServiceDays");
    mType = row.integer("TaskType");
    mText = row.text("TaskNam");
    mParam = static_cast<int64_t>(number_at(split_strs_to_number(row.text("TaskPara"), '|'), 0));
    mReward = get_csv_id_count_arry(row, "TaskReward", ShortEntry::Keep);
}

const std::vector<const ActCsvSthOfferReward*>& get_sth_offer_reward_data(int32_t period, int32_t day) {
    return table_of<ActCsvSthOfferReward>().group(joined_key(period, day));
}

int32_t count_bounty_days(int32_t period) {
    int32_t days = 0;
    while (!get_sth_offer_reward_data(period, days + 1).empty()) ++days;
    return days;
}

void ActCsvPyramid::read(const CsvRow& row) {
    mID = row.integer("RewardId");
    mMonth = row.integer("CelebrPhase");
    mPos = row.integer("Position");
    mTag = row.integer("JoinPool");
    mProb = row.real("ProbaLottery") * 100;
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

const ActCsvPyramid* get_pyramid_data(int32_t prize) { return table_of<ActCsvPyramid>().find(prize); }

std::vector<const ActCsvPyramid*> get_act_pyramid(int32_t period) {
    std::map<int32_t, const ActCsvPyramid*> by_cell;
    for (const ActCsvPyramid* row : table_of<ActCsvPyramid>().group(period)) by_cell[row->mPos] = row;
    std::vector<const ActCsvPyramid*> cells;
    for (int32_t cell = 1; by_cell.contains(cell); ++cell) cells.push_back(by_cell[cell]);
    return cells;
}

ItemCount getPyramidItemID(int32_t period) {
    const ConstCsv* cost = constant_of_period(kFirstPyramidCost, period);
    return cost ? ItemCount{static_cast<int32_t>(cost->mCstValue), static_cast<int64_t>(cost->mCstValue2)}
                : ItemCount{};
}

void ActCsvNoviceGift::read(const CsvRow& row) {
    mID = row.integer("GiftId");
    mName = row.text("GiftNam");
    mMonth = row.integer("CelebrPhase");
    mReward = get_csv_id_count_arry(row, "GiftReward", ShortEntry::Keep);
    mMaxPrice = row.integer("DisplayPrice");
    mMaxNum = row.integer("PurchaseLimit");
}

const ActCsvNoviceGift* get_novice_gift_data(int32_t product) { return table_of<ActCsvNoviceGift>().find(product); }
const std::vector<const ActCsvNoviceGift*>& get_novice_gift_list(int32_t period) {
    return table_of<ActCsvNoviceGift>().group(period);
}

void ActCsvHeroHelp::read(const CsvRow& row) {
    mID = row.integer("TaskId");
    mMonth = row.integer("CelebrPhase");
    mType = row.integer("TaskType");
    mText = row.text("TaskNam");
    mParam = row.integer("TaskPara");
    mReward = get_csv_id_count_arry(row, "TaskReward", ShortEntry::Keep);
    mSysID = row.integer("TiaoZID");
}

const std::vector<const ActCsvHeroHelp*>& get_hero_help_data(int32_t period) {
    return table_of<ActCsvHeroHelp>().group(period);
}

int32_t get_help_hero(int32_t period) {
    const ConstCsv* hero = constant_of_period(kFirstHelpHero, period);
    return hero ? static_cast<int32_t>(hero->mCstValue) : 0;
}

void ActCsvHeroTrial::read(const CsvRow& row) {
    mTrialID = row.integer("TrialId");
    mMonth = row.integer("CelebrPhase");
    mClockSec = row.integer("ClockSec");
    mCopyID = row.integer("ScriptId");
    mBossCFG = battle_table("", row.text("TriggerAttr"));
    mBehvCFG = battle_table("", row.text("TriggerAct"));
    mHeroID = row.integer("TrialHeroId");
    mGiftID = row.integer("GiftId");
    mReward = get_csv_id_count_arry(row, "HeroGift", ShortEntry::Keep);
    mMaxNum = row.integer("PurchaseLimit");
}

const ActCsvHeroTrial* get_hero_trial_data(int32_t period) { return table_of<ActCsvHeroTrial>().find(period); }

void ActCsvChallengeTask::read(const CsvRow& row) {
    mID = row.integer("TaskId");
    mMonth = row.integer("CelebrPhase");
    mType = row.integer("TaskType");
    mName = row.text("TaskNam");
    mText = row.text("TaskContent");
    mParam = row.integer("TaskPara");
    mReward = get_csv_id_count_arry(row, "TaskReward", ShortEntry::Keep);
}

const std::vector<const ActCsvChallengeTask*>& get_act_challenge_data(int32_t period) {
    return table_of<ActCsvChallengeTask>().group(period);
}

void ActCsvHeroTrialReward::read(const CsvRow& row) {
    mID = row.integer("RewardID");
    mMonth = row.integer("CelebrPhase");
    mLevel = row.integer("Level");
    mDamage = row.integer("Damage");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

const ActCsvHeroTrialReward* get_hero_trial_reward(int32_t period, int32_t level) {
    return table_of<ActCsvHeroTrialReward>().find(joined_key(period, level));
}

const std::vector<const ActCsvHeroTrialReward*>& cfg_hero_trial_reward_data(int32_t period) {
    return table_of<ActCsvHeroTrialReward>().group(period);
}

int32_t getHeroTrialLevel(int32_t period, int64_t damage) {
    int32_t reached = 0;
    for (int32_t level = 1; const ActCsvHeroTrialReward* row = get_hero_trial_reward(period, level); ++level) {
        if (damage >= row->mDamage) reached = level;
    }
    return reached;
}
