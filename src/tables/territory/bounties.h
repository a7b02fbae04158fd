#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "tables/table.h"

/// What a bounty asks of a hero.
struct BountyHero {
    int32_t race = 0, grade = 0;
};

/// An errand that heroes are sent on for some hours.
struct JXRwdTaskCsv {
    struct RaceNeed {
        int32_t race = 0, count = 0;
    };

    int32_t mRwdTaskID = 0, mRwdTaskGroup = 0;
    int32_t mRwdTaskColor = 0;  // its quality, 1 to 6
    int32_t mTxtId = 0;
    std::string mRwdTaskName, mRwdTaskDesc;
    int32_t mRwdTaskTime = 0;                         // hours
    int32_t mRwdTaskGrade = 0, mRwdTaskGradeNum = 0;  // so many of its heroes must have this grade
    std::vector<RaceNeed> mRwdTaskRace;
    int32_t mRewardID = 0, mRewardNum = 0;

    static constexpr std::string_view kFile = "tables/Config_RwdTask.csv";
    int32_t key() const { return mRwdTaskID; }
    void read(const CsvRow& row);

    int64_t seconds() const { return int64_t{mRwdTaskTime} * 3600; }
    std::vector<int32_t> slot_races() const;  // one for each hero of whom a race is asked
    size_t slots() const;
    int32_t count_of_grade(std::span<const BountyHero> party) const;
    /// Each demand is looked at by itself, so one hero can count for two of the same race.
    bool is_met_by(std::span<const BountyHero> party) const;
};

/// The more castles the player holds, the better the bounties.
struct JXRwdLvCsv {
    int32_t mRwdLv = 0;
    int32_t mCityNum = 0;  // up to so many castles
    std::string mRwdTaskStr;
    std::vector<int32_t> mRwdTaskTable;  // the qualities that it offers

    static constexpr std::string_view kFile = "tables/Config_RwdLv.csv";
    int32_t key() const { return mRwdLv; }
    void read(const CsvRow& row);
};

inline const JXRwdTaskCsv* get_cfg_rwd_task_data(int32_t task) { return table_of<JXRwdTaskCsv>().find(task); }
int32_t get_rwd_lv(int32_t castles);
const JXRwdLvCsv* get_rwd_lv_cfg(int32_t level);
int32_t get_max_rwd_lv();

/// What it costs to have a bounty done at once: every hour that has begun counts.
int64_t get_speed_up_price(int64_t seconds_left);

// How the six qualities look; none for any other.
std::optional<std::string_view> get_name_color(int32_t quality);
std::optional<std::string_view> get_name_outline_color(int32_t quality);
std::optional<std::string> get_reward_icon(int32_t quality);
