#pragma once

#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

// The events of the opening celebration. It runs in periods of seven days; `mMonth` is a row's period.

inline constexpr int32_t KFQD_DAY = 7;

/// A task of the seven-day bounty.
struct ActCsvSthOfferReward {
    int32_t mTaskID = 0, mMonth = 0;
    int32_t mDay = 0;  // of the server
    int32_t mType = 0;
    std::string mText;
    int64_t mParam = 0;  // its target
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_SthOfferReward.csv";
    int32_t key() const { return mTaskID; }
    int64_t group() const { return joined_key(mMonth, mDay - (mMonth - 1) * KFQD_DAY); }
    void read(const CsvRow& row);
};
const std::vector<const ActCsvSthOfferReward*>& get_sth_offer_reward_data(int32_t period, int32_t day);
int32_t count_bounty_days(int32_t period);  // up to the first one without tasks

/// A prize of the golden pyramid.
struct ActCsvPyramid {
    int32_t mID = 0, mMonth = 0;
    int32_t mPos = 0;  // its cell, from 1
    int32_t mTag = 0;
    double mProb = 0;  // percent
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_GoldenPy.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mMonth; }
    void read(const CsvRow& row);
};
const ActCsvPyramid* get_pyramid_data(int32_t prize);
std::vector<const ActCsvPyramid*> get_act_pyramid(int32_t period);  // by cell, up to the first gap
ItemCount getPyramidItemID(int32_t period);                         // what a draw costs; none of item 0 where unknown

struct ActCsvNoviceGift {
    int32_t mID = 0;  // a product of the price chart
    std::string mName;
    int32_t mMonth = 0;
    std::vector<ItemCount> mReward;
    int32_t mMaxPrice = 0;  // what it would cost without the offer
    int32_t mMaxNum = 0;

    static constexpr std::string_view kFile = "tables/Config_NovGiftPack.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mMonth; }
    void read(const CsvRow& row);
};
const ActCsvNoviceGift* get_novice_gift_data(int32_t product);
const std::vector<const ActCsvNoviceGift*>& get_novice_gift_list(int32_t period);

struct ActCsvHeroHelp {
    int32_t mID = 0, mMonth = 0, mType = 0;
    std::string mText;
    int32_t mParam = 0;
    std::vector<ItemCount> mReward;
    int32_t mSysID = 0;  // where a task that leads on leads

    static constexpr std::string_view kFile = "tables/Config_BoostHero.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mMonth; }
    void read(const CsvRow& row);

    bool leads_on() const { return mType == 37; }
};
const std::vector<const ActCsvHeroHelp*>& get_hero_help_data(int32_t period);
int32_t get_help_hero(int32_t period);  // the unit who is its grand prize; 0 where unknown

struct ActCsvHeroTrial {
    int32_t mTrialID = 0, mMonth = 0;
    int32_t mClockSec = 0, mCopyID = 0;
    std::string mBossCFG, mBehvCFG;  // paths
    int32_t mHeroID = 0;
    int32_t mGiftID = 0;
    std::vector<ItemCount> mReward;  // of that gift,
    int32_t mMaxNum = 0;             // which can be bought so often

    static constexpr std::string_view kFile = "tables/Config_TrialHeroes.csv";
    int32_t key() const { return mMonth; }
    bool valid() const { return mMonth > 0; }
    void read(const CsvRow& row);
};
const ActCsvHeroTrial* get_hero_trial_data(int32_t period);

struct ActCsvChallengeTask {
    int32_t mID = 0, mMonth = 0, mType = 0;
    std::string mName, mText;
    int32_t mParam = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_ChallengeTask.csv";
    int32_t key() const { return mID; }
    int32_t group() const { return mMonth; }
    bool valid() const { return mMonth > 0; }
    void read(const CsvRow& row);
};
const std::vector<const ActCsvChallengeTask*>& get_act_challenge_data(int32_t period);

/// What the trial pays every day to who has done so much damage.
struct ActCsvHeroTrialReward {
    int32_t mID = 0, mMonth = 0, mLevel = 0, mDamage = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/Config_TrialHeroeRew.csv";
    int64_t key() const { return joined_key(mMonth, mLevel); }
    int32_t group() const { return mMonth; }
    bool valid() const { return mMonth > 0; }
    void read(const CsvRow& row);
};
const ActCsvHeroTrialReward* get_hero_trial_reward(int32_t period, int32_t level);
const std::vector<const ActCsvHeroTrialReward*>& cfg_hero_trial_reward_data(int32_t period);
int32_t getHeroTrialLevel(int32_t period, int64_t damage);  // 0 below the first
