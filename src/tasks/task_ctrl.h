#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/task.h"

class QvMsgNode;
struct JexAwardGet;

/// The first two are also the kinds of their points.
enum class TaskTab : int32_t { Daily = 1, Weekly = 2, Main = 3 };
inline TaskKind task_kind_of(TaskTab tab) { return tab == TaskTab::Main ? TASK_MAIN_TYPE : static_cast<TaskKind>(tab); }

/// Daily and weekly tasks come in one list, main tasks in another.
enum TaskListKind { Task_Commom = 1, Task_Main = 2 };
inline TaskListKind list_kind_of(TaskTab tab) { return tab == TaskTab::Main ? Task_Main : Task_Commom; }

inline constexpr EventKey<TaskListKind> TASKS_LISTED{"TasksListed"};  // anew; mere progress raises nothing
inline constexpr EventKey<JexMsgTaskRewardGetMsgAck> TASKS_CLAIMED{"TasksClaimed"};
inline constexpr EventKey<> TASK_CHESTS_CLAIMED{"TaskChestsClaimed"};

/// The daily, weekly and main tasks, with the activity points and their chests.
class TaskCtrl {
public:
    using Tasks = std::map<int32_t, TaskItem>;

    void onNet(QvMsgNode& world);

    const Tasks& getTaskList(TaskTab tab) const { return page(tab).tasks; }
    /// What can be claimed, then what goes on, then what is claimed. Of each main chain there is one: its first that
    /// isn't claimed, or else its last.
    std::vector<TaskItem> getTaskDataList(TaskTab tab) const;
    std::optional<RewardState> getTaskState(int32_t task) const;
    std::optional<TaskItem> getNextMainTask(int32_t claimed) const;  // of its chain, where that can be claimed too
    bool has_claimable(TaskTab tab) const;                           // a task or a chest

    std::optional<int64_t> getTaskTime(TaskTab tab) const;  // of the next reset; 0 where the server has named none
    int32_t getTaskPoint(TaskTab tab) const { return page(tab).points; }
    std::optional<RewardState> getTaskPointData(int32_t chest) const;

    void sendPointRewardGetReq(int32_t point_kind) const;  // every chest of that kind which is ready

private:
    struct Page {
        Tasks tasks;
        std::map<int32_t, RewardState> chests;
        int32_t points = 0;
        std::optional<int64_t> reset;
    };
    Page& page(TaskTab tab) { return pages_[static_cast<size_t>(tab) - 1]; }
    const Page& page(TaskTab tab) const { return pages_[static_cast<size_t>(tab) - 1]; }
    Page* page_of(TaskKind kind);

    void setTaskData(const JexMsgCommonTaskDataMsgAck& lists);
    void resetTaskData(const JexMsgTaskRewardGetMsgAck& claimed);
    void addPointValue(TaskKind kind, int32_t points);
    void updateTaskData(const JexMsgTaskDataMsgAck& news);
    void setTaskPointData(const JexAwardGet& claimed);

    Page pages_[3];
};
inline TaskCtrl& task_ctrl() { return session().get<TaskCtrl>(); }

/// Where a task stands in its window, in the order of the rows.
enum class TaskRank { Claimable, Open, Claimed, Locked };
TaskRank rank_of_task(const TaskItem& task);
std::vector<TaskItem> tasks_in_row_order(TaskTab tab);
std::string task_lock_text(int32_t task);

/// From stage 30 on, a touch on one claims all daily or weekly tasks that are ready.
void claim_task(TaskTab tab, int32_t touched);
std::string task_reset_text(int64_t seconds_left);
/// Where a task's button leads, by the system that it names.
void follow_task_link(int32_t system);
