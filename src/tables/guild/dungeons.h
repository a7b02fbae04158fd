#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/arena/rewards.h"
#include "tables/battle_config.h"
#include "tables/table.h"

// The guild's three bosses, by their kinds of battle: two gloomy lairs of waves, and the demon hunt.

struct CopyCsvFunc {
    int32_t mCType = 0, mUnlockLv = 0;
    int32_t mClgNum = 0;  // tries a day, where the server names none
    int32_t mClockSec = 0, mCopyID = 0;
    std::string mBossCFG, mBehvCFG;  // paths of its rounds and its behaviour
    std::vector<ItemCount> mRecomHeros;
    std::string mTitleImg, mBkgImg, mSfxBkg;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/union/Config_GuidBOSSFuc.csv";
    int32_t key() const { return mCType; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getReward() const { return mReward; }
};
inline const CopyCsvFunc* get_CopyFunc_of(int32_t kind) { return table_of<CopyCsvFunc>().find(kind); }

/// A floor of a lair: one group of waves.
struct GLCsv {
    int32_t mCType = 0, mFloor = 0, mMonsterNum = 0;
    std::string mMonsterFile;
    double mCpyDiff = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/union/Config_GloomyLair.csv";
    int64_t key() const { return joined_key(mCType, mFloor); }
    int32_t group() const { return mCType; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getReward() const { return mReward; }
    std::string get_chal_monster_wave(std::string_view subPath = {}) const;
};
std::map<int32_t, const GLCsv*> get_GL_All_of(int32_t kind);  // by floor

/// What every member may take once the guild has done so much damage in the demon hunt.
struct UGHurtCsv {
    int32_t mWGrade = 0, mCType = 0;
    int64_t mDamage = 0, mPDamage = 0;
    std::vector<ItemCount> mReward, mPReward;

    static constexpr std::string_view kFile = "tables/union/Config_GuildHurt.csv";
    int32_t key() const { return mWGrade; }
    void read(const CsvRow& row);

    uint32_t bit() const { return mWGrade >= 1 && mWGrade <= 32 ? 1u << (mWGrade - 1) : 0; }
    bool is_claimed(int32_t bits) const { return (static_cast<uint32_t>(bits) & bit()) != 0; }
};
inline const UGHurtCsv* get_UGHurt_of(int32_t tier) { return table_of<UGHurtCsv>().find(tier); }
std::vector<const UGHurtCsv*> cfg_UGHurt_data();  // from tier 1 on

struct RankingRew {
    int32_t mWaveType = 0, mRank = 0;  // the last rank that it pays
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/union/Config_RankingRew.csv";
    int64_t key() const { return joined_key(mWaveType, mRank); }
    int32_t group() const { return mWaveType; }
    void read(const CsvRow& row);
    const std::vector<ItemCount>& getReward() const { return mReward; }
};

RankRanges get_all_stage_of(int32_t kind = BAT_KND_BOSS3);
std::vector<ItemCount> get_hunt_rank_reward(int32_t rank);  // nothing where no stage holds it
