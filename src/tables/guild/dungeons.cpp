/*
 * Reads the tables of the guild's boss battles and gathers their rows into the forms that callers
 * use: floors by number, damage tiers in order, and rank ranges with rewards. The results are
 * built anew at each call. Floors and tiers point into the loaded tables and own nothing, so they
 * must not be kept beyond the rows they point to.
 */
#include "tables/guild/dungeons.h"

#include <algorithm>

#include "tables/battle_paths.h"

void CopyCsvFunc::read(const CsvRow& row) {
    mCType = row.integer("ChallengeType");
    mUnlockLv = row.integer("UnlockLv");
    mClgNum = row.integer("ClgNum");
    mClockSec = row.integer("ClockSec");
    mCopyID = row.integer("CopyID");
    // The cell is turned into a path here, so users of the field needn't add the folder.
    mBossCFG = battle_table("union/", row.text("TriggerAttr"));
    mBehvCFG = battle_table("union/", row.text("TriggerAct"));
    mRecomHeros = get_csv_id_count_arry(row, "RecomHero");
    mTitleImg = row.text("titleImg");
    mBkgImg = row.text("bkgImg");
    mSfxBkg = row.text("sfxBkg");
    mReward = get_csv_id_count_arry(row, "RewardShow", ShortEntry::Keep);
}

void GLCsv::read(const CsvRow& row) {
    mCType = row.integer("ChallengeType");
    mFloor = row.integer("Floor");
    mMonsterNum = row.integer("MonsterNum");
    mMonsterFile = row.text("MonsterFile", "0");
    mCpyDiff = row.real("CopyDiff");
    mReward = get_csv_id_count_arry(row, "PassReward", ShortEntry::Keep);
}

std::string GLCsv::get_chal_monster_wave(std::string_view subPath) const { return wave_table(subPath, mMonsterFile); }

std::map<int32_t, const GLCsv*> get_GL_All_of(int32_t kind) {
    std::map<int32_t, const GLCsv*> floors;
    // The map sorts by floor whatever the order of the rows. If a floor came twice, the later row
    // would replace the earlier.
    for (const GLCsv* floor : table_of<GLCsv>().group(kind)) floors[floor->mFloor] = floor;
    return floors;
}

void UGHurtCsv::read(const CsvRow& row) {
    mWGrade = row.integer("WaveGrade");
    // Damage sums are read as 64-bit numbers, since their fields are int64_t.
    mDamage = row.big("Damage");
    mPDamage = row.big("PlayerDamage");
    mCType = row.integer("ChallengeType");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
    mPReward = get_csv_id_count_arry(row, "PlayerReward", ShortEntry::Keep);
}

std::vector<const UGHurtCsv*> cfg_UGHurt_data() {
    std::vector<const UGHurtCsv*> tiers;
    // Counts up until a grade is missing, so the tiers must be numbered from 1 without gaps: with
    // 1, 2 and 4 the list ends after 2.
    for (int32_t grade = 1; const UGHurtCsv* tier = get_UGHurt_of(grade); ++grade) tiers.push_back(tier);
    return tiers;
}

void RankingRew::read(const CsvRow& row) {
    mWaveType = row.integer("WaveType");
    mRank = row.integer("Rank");
    mReward = get_csv_id_count_arry(row, "Reward", ShortEntry::Keep);
}

RankRanges get_all_stage_of(int32_t kind) {
    // A copy, so that sorting leaves the table's own group as it was.
    std::vector<const RankingRew*> rows = table_of<RankingRew>().group(kind);
    // A row names just the last rank it pays, so the ranges have to be added from the best rank
    // down.
    std::ranges::sort(rows, {}, &RankingRew::mRank);
    RankRanges stages;
    for (const RankingRew* row : rows) add_range_up_to(stages, row->mRank, row->mReward);
    return stages;
}

std::vector<ItemCount> get_hunt_rank_reward(int32_t rank) {
    const RankRanges stages = get_all_stage_of();
    const RankRange* stage = range_of_rank(stages, rank);
    // Returned by value, because the range lives in the local list and ends with it.
    return stage ? stage->mReward : std::vector<ItemCount>{};
}
