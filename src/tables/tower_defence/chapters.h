#pragma once

#include <map>

#include "base/cells.h"
#include "tables/table.h"

// The chapters of tower defence with their levels and star boxes. What depends on the player takes his stars, so the
// client and the stand-in ask the same rules.

inline constexpr int32_t TD_STAR_NUM = 3;  // stars of a perfect level
inline constexpr int32_t TD_HARD_COM = 1, TD_NUM_HARD = 2;

using TdStars = std::map<int32_t, int32_t>;  // the best, by level

struct QvTdLvCFG {
    int32_t mTdLevel = 0;
    int32_t mChapter = 0, mHardLvl = TD_HARD_COM, mLvIndex = 0;
    std::string mName, mScnMap, mTdWave;
    double mTdDiff = 1;  // how strong its monsters are
    int32_t mLifes = 0, mGolds = 0;
    int32_t mPool = 0;
    PointCell mPosXY;  // on the chapter's map
    std::string mIcon;
    std::vector<ItemCount> mFirstRewards;

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_Level.csv";
    int32_t key() const { return mTdLevel; }
    int64_t group() const { return joined_key(mChapter, mHardLvl); }
    void read(const CsvRow& row);

    std::string map_file() const { return "batres/tower/tdscene/" + mScnMap + ".tds"; }
    std::string wave_file() const { return "tables/cfgPVE/tower/waves/" + mTdWave + ".csv"; }
    std::string number() const { return std::to_string(mChapter) + "-" + std::to_string(mLvIndex); }
    std::string get_pass_icn() const { return "batres/tower/tdui/" + mIcon + ".png"; }
    std::string get_unpass_icn() const { return "batres/tower/tdui/" + mIcon + "_hui.png"; }
    const std::vector<ItemCount>& get_first_rewards() const { return mFirstRewards; }
    std::string get_limit_tips() const;

    int32_t get_my_stars(const TdStars& stars) const;
    /// Three with nine tenths of the lives left, two with half, else one; none for a defeat.
    int32_t make_td_stars(bool won, int32_t lives) const;
    int32_t lives_for(int32_t stars) const;
    /// The difficulty below hasn't been played through.
    bool is_limited(const TdStars& stars) const;
};

struct QvTdChapCFG {
    int32_t mChapter = 0;
    std::string mName, mStory;
    std::string mCellBkg, mMapBkg;

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_Chapter.csv";
    int32_t key() const { return mChapter; }
    void read(const CsvRow& row);

    const std::string& get_chap_name() const { return mName; }
    std::string cell_picture() const;
    std::string map_picture() const { return "batres/batmap/" + mMapBkg + ".png"; }
    const std::vector<const QvTdLvCFG*>& get_hard_levels(int32_t difficulty) const;

    struct StarCount {
        int32_t mHasStars = 0, mMaxStars = 0;
        float percent() const;
    };
    StarCount get_hard_starts(int32_t difficulty, const TdStars& stars) const;
    int32_t get_chapter_stars(const TdStars& stars) const;
    int32_t get_last_pass_index(int32_t difficulty, const TdStars& stars) const;  // so many lead the way passed
    bool is_type_joined(int32_t difficulty, const TdStars& stars) const;          // all of its levels are passed
    bool is_all_joined(const TdStars& stars) const;
    bool is_chap_open(const TdStars& stars) const;  // the one before is played through at the lowest difficulty
};

struct QvTdChapRewardCFG {
    int32_t mID = 0, mChapter = 0, mHardLvl = 0;
    int32_t mNeedNum = 0;
    std::vector<ItemCount> mReward;

    static constexpr std::string_view kFile = "tables/cfgPVE/tower/Config_T_StarReward.csv";
    int32_t key() const { return mID; }
    int64_t group() const { return joined_key(mChapter, mHardLvl); }
    void read(const CsvRow& row);

    bool is_reached(const TdStars& stars) const;
};

void load_td_chapters();
std::vector<const QvTdChapCFG*> get_all_td_chapters();  // ascending
const QvTdChapCFG* get_td_chapter(int32_t chapter);
const QvTdLvCFG* get_td_level(int32_t level);
const std::vector<QvTdLvCFG>& get_all_td_levels();
const QvTdChapRewardCFG* get_td_chapter_reward(int32_t id);
const std::vector<const QvTdChapRewardCFG*>& get_td_chapter_reward_cfg(int32_t chapter, int32_t difficulty);
