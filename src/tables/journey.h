#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/cells.h"
#include "tables/table.h"

/// The adventure journey: chapters of tasks that lead through the game.

enum AdventureState : int32_t {
    ADV_STA_NORMAL = 0,
    ADV_STA_COMPLETED = 1,  // its reward waits
    ADV_STA_TOUCHED = 2,    // claimed
    ADV_STA_LOCKED = 3,
};

inline constexpr int32_t MT_STRONG = 10;  // the mission to strengthen equipment

/// What a task asks for.
struct TaskZhXCsvM {
    int32_t mMission = 0;  // names the task to the server
    int32_t mTaskType = 0;
    int32_t mMisPara = 1;  // how often
    std::string mMiTitle, mMisDesc;
    int32_t mTaskLink = 0;  // the system where it is done

    static constexpr std::string_view kFile = "tables/TaskGuide/Config_GuideM.csv";
    int32_t key() const { return mMission; }
    void read(const CsvRow& row);
};

struct TaskZhXCsvC;

struct TaskZhXCsvG {
    int32_t mChapter = 0;
    int32_t mGuideID = 0;
    int32_t mMission = 0;
    std::map<int32_t, int64_t> mRewards;  // counts by item

    static constexpr std::string_view kFile = "tables/TaskGuide/Config_GuideG.csv";
    int32_t key() const { return mGuideID; }
    int32_t group() const { return mChapter; }
    bool valid() const;  // its chapter and mission are there
    void read(const CsvRow& row);

    const TaskZhXCsvC* get_pre_chapter() const;
    const TaskZhXCsvM* get_task_mission() const { return table_of<TaskZhXCsvM>().find(mMission); }
    int32_t get_goto_sysui() const;
    int32_t get_task_type() const;
    ItemCount get_task_first_item() const;  // rather a thing than gold, gems or experience
};

struct TaskZhXCsvC {
    int32_t mChapter = 0;
    std::string mChapIcn, mChTitle, mChapTxt;
    int32_t mChapDes = 0;
    std::vector<ItemCount> mRewards;

    static constexpr std::string_view kFile = "tables/TaskGuide/Config_GuideC.csv";
    static constexpr bool kFirstRowWins = true;
    int32_t key() const { return mChapter; }
    bool valid() const { return mChapter > 0; }
    void read(const CsvRow& row);

    std::string get_chapter_icon() const { return "task/zhuxian/" + mChapIcn + ".png"; }
    /// Its tasks in the order of the table.
    const std::vector<const TaskZhXCsvG*>& get_chapter_task_arry() const {
        return table_of<TaskZhXCsvG>().group(mChapter);
    }
    const TaskZhXCsvG* get_chapter_task(int32_t task) const;
    const TaskZhXCsvG* get_chapter_mission(int32_t mission) const;
    /// Its state for a player who is on `current`, which is in `current_state`.
    AdventureState get_chapter_sta(int32_t current, AdventureState current_state) const;
    ItemCount get_chapter_first_item() const;
};

void load_adventure_task();
inline const TaskZhXCsvC* get_adventure_chapter_data(int32_t chapter) { return table_of<TaskZhXCsvC>().find(chapter); }
inline const TaskZhXCsvG* get_adventure_task_data(int32_t task) { return table_of<TaskZhXCsvG>().find(task); }
int32_t get_last_chapter_id();  // that of the table's last row, 1 without any
