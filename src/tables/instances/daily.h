#pragma once

#include "base/cells.h"
#include "tables/table.h"

// The daily challenges, in which one holds out as long as one can, and the daily trials with their ladders.

struct DailyChalEntryCsv {
    int32_t mChalType = 0, mClockSec = 180, mChalCpyID = 0;
    std::string mBossCFG, mChalName;
    std::vector<ItemCount> mRecomHeros;  // units, each with a grade
    std::vector<int32_t> mRewardShows;
    std::string mTitleImg, mCellBkg, mSubBkg, mTipsImg1, mTipsImg2;
    int32_t mUnlockLv = 0, mClgNum = 0, mTipsId = 0, mModleId = 0;
    int32_t mBkgMP3 = 0, mSndOpen = 0, mSndLock = 0;

    static constexpr std::string_view kFile = "tables/Config_DailyChallengeFuc.csv";
    int32_t key() const { return mChalType; }
    void read(const CsvRow& row);
};
const DailyChalEntryCsv* get_daily_chalentry_data(int32_t challenge);
const std::vector<DailyChalEntryCsv>& get_all_chalentry();

/// One floor of a challenge: a group of waves.
struct DailyCsvChallenge {
    int32_t mTranscrType = 0, mFloorID = 0, mMonsterNum = 0;
    double mSkipPower = 0, mCpyDiff = 0;
    std::vector<ItemCount> mRewards;
    std::string mFileWave;

    static constexpr std::string_view kFile = "tables/Config_DailyChallenge.csv";
    int64_t key() const { return joined_key(mTranscrType, mFloorID); }
    int32_t group() const { return mTranscrType; }
    void read(const CsvRow& row);
    std::string get_chal_monster_wave(std::string_view subPath = {}) const;  // "" where it has no file
};
const std::vector<const DailyCsvChallenge*>& get_daily_challenge_data(int32_t challenge);

inline constexpr int32_t kTrials[] = {20401, 20402, 20403, 20404};

struct DailyCsvTrial {
    int32_t mTrialType = 0, mTrialNum = 0;
    int32_t mUnlockLv = 0;  // the main stage that opens it
    int32_t mScriptId = 0;
    double mCopyDiff = 0;
    std::vector<ItemCount> mClearanceReward;

    static constexpr std::string_view kFile = "tables/Config_DailyTrial.csv";
    int64_t key() const { return joined_key(mTrialType, mTrialNum); }
    int32_t group() const { return mTrialType; }
    void read(const CsvRow& row);
};
const DailyCsvTrial* get_daily_trial_data(int32_t trial, int32_t stage);
std::vector<const DailyCsvTrial*> get_daily_trial_type_table(int32_t trial);  // the first stage first

/// The days on which a tower or a challenge opens, as its system's row lists them: "1,4|5,4".
struct OpenDay {
    int32_t day = 0, hour = 0;  // Monday is 1
};
std::vector<OpenDay> get_open_days(int32_t system);
/// Each listed day opens 24 hours from its hour on. Without any it is always open.
bool is_open_at(const std::vector<OpenDay>& days, int64_t time);
