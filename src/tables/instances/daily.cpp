#include "tables/instances/daily.h"

#include <algorithm>

#include "base/times.h"
#include "tables/battle_paths.h"
#include "tables/system.h"

void DailyChalEntryCsv::read(const CsvRow& row) {
    const auto picture = [&](std::string_view column) { return "challenge/" + row.text(column) + ".png"; };
    mChalType = row.integer("ChallengeType");
    mClockSec = row.integer("clockSec", 180);
    mChalCpyID = row.integer("CopyID");
    mBossCFG = battle_table("", row.text("TriggerAttr"));
    mRecomHeros = get_csv_id_count_arry(row, "RecomHero");
    mRewardShows = get_csv_num_arry(row, "RewardShow");
    mChalName = row.text("name");
    mTitleImg = picture("titleImg");
    mCellBkg = picture("bkgImg");
    mSubBkg = picture("bkgImg2");
    mTipsImg1 = picture("tipsImg");
    mTipsImg2 = picture("tipsImg2");
    mUnlockLv = row.integer("UnlockLv");
    mClgNum = row.integer("ClgNum");
    mTipsId = row.integer("PointDescId");
    mModleId = row.integer("MonsterShow");
    mBkgMP3 = row.integer("sfxBkg");
    mSndOpen = row.integer("sfxOpen");
    mSndLock = row.integer("sfxLock");
}

void DailyCsvChallenge::read(const CsvRow& row) {
    mTranscrType = row.integer("ChallengeType");
    mSkipPower = row.real("SkipPower");
    mFloorID = row.integer("Floor");
    mRewards = get_csv_id_count_arry(row, "Rewards");
    mCpyDiff = row.real("CopyDiff");
    mMonsterNum = row.integer("MonsterNum");
    mFileWave = row.text("MonsterFile");
}

std::string DailyCsvChallenge::get_chal_monster_wave(std::string_view subPath) const {
    return wave_table(subPath, mFileWave);
}

void DailyCsvTrial::read(const CsvRow& row) {
    mTrialType = row.integer("TrialType");
    mTrialNum = row.integer("TrialNum");
    mClearanceReward = get_csv_id_count_arry(row, "PassReward");
    mUnlockLv = row.integer("UnlockLv");
    mScriptId = row.integer("CopyID");
    mCopyDiff = row.real("CopyDiff");
}

const DailyChalEntryCsv* get_daily_chalentry_data(int32_t challenge) {
    return table_of<DailyChalEntryCsv>().find(challenge);
}
const std::vector<DailyChalEntryCsv>& get_all_chalentry() { return table_of<DailyChalEntryCsv>().rows(); }
const std::vector<const DailyCsvChallenge*>& get_daily_challenge_data(int32_t challenge) {
    return table_of<DailyCsvChallenge>().group(challenge);
}
const DailyCsvTrial* get_daily_trial_data(int32_t trial, int32_t stage) {
    return table_of<DailyCsvTrial>().find(joined_key(trial, stage));
}

std::vector<const DailyCsvTrial*> get_daily_trial_type_table(int32_t trial) {
    std::vector<const DailyCsvTrial*> stages = table_of<DailyCsvTrial>().group(trial);
    std::erase_if(
        stages, [](const DailyCsvTrial* row) { return get_daily_trial_data(row->mTrialType, row->mTrialNum) != row; });
    std::ranges::sort(stages, {}, &DailyCsvTrial::mTrialNum);
    return stages;
}

std::vector<OpenDay> get_open_days(int32_t system) {
    const SystemCsv* row = get_system_cfg(system);
    std::vector<OpenDay> days;
    for (const auto& [day, hour] : get_id_count_arry(row ? row->mOpenPara : "")) {
        if (day >= 1 && day <= 7) days.push_back({day, static_cast<int32_t>(hour)});
    }
    return days;
}

bool is_open_at(const std::vector<OpenDay>& days, int64_t time) {
    return days.empty() || std::ranges::any_of(days, [time](const OpenDay& open) {
               return get_week_day(time - open.hour * 3600) == open.day;
           });
}
