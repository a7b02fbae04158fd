#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Daily, weekly and main tasks, and the rewards for the campaign's milestones. Boxes for points are in point.h.

enum TaskKind : int32_t { TASK_MAIN_TYPE = 0, TASK_DAILY_TYPE = 1, TASK_WEEKLY_TYPE = 2 };

struct TaskItem {
    int32_t mId = 0;
    TaskKind mType = TASK_MAIN_TYPE;
    int64_t mProgress = 0;
    RewardState mStatus = REWARD_NOT_YET;
    void stream(Stream& s) { s(mId, mType, mProgress, mStatus); }
};

struct PointBox {
    int32_t mId = 0;
    RewardState mStatus = REWARD_NOT_YET;
    void stream(Stream& s) { s(mId, mStatus); }
};

inline constexpr int32_t MSG_TASK_C2S_651 = 651;
struct JexMsgCommonTaskDataMsg {
    static constexpr int kId = MSG_TASK_C2S_651;
    static constexpr auto kName = "JexMsgCommonTaskDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_TASK_S2C_652 = 652;
struct JexMsgCommonTaskDataMsgAck {
    static constexpr int kId = MSG_TASK_S2C_652;
    static constexpr auto kName = "JexMsgCommonTaskDataMsgAck";
    int32_t mRet = 0;
    int32_t mDailyTime = 0, mWeeklyTime = 0;  // seconds until they start anew
    int32_t mDailyPoint = 0, mWeeklyPoint = 0;
    std::vector<PointBox> mDailyPointList, mWeeklyPointList;
    std::vector<TaskItem> mDailyTaskList, mWeeklyTaskList;
    void stream(Stream& s) {
        s(mRet, mDailyTime, mWeeklyTime, mDailyPoint, mWeeklyPoint, mDailyPointList, mWeeklyPointList, mDailyTaskList,
          mWeeklyTaskList);
    }
};

inline constexpr int32_t MSG_TASK_C2S_653 = 653;
struct JexMsgMainTaskDataMsg {
    static constexpr int kId = MSG_TASK_C2S_653;
    static constexpr auto kName = "JexMsgMainTaskDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_TASK_S2C_654 = 654;
struct JexMsgMainTaskDataMsgAck {
    static constexpr int kId = MSG_TASK_S2C_654;
    static constexpr auto kName = "JexMsgMainTaskDataMsgAck";
    int32_t mRet = 0;
    std::vector<TaskItem> mMainTaskList;
    void stream(Stream& s) { s(mRet, mMainTaskList); }
};

inline constexpr int32_t MSG_TASK_C2S_655 = 655;
/// Takes the rewards of tasks of one kind.
struct JexMsgTaskRewardGetMsg {
    static constexpr int kId = MSG_TASK_C2S_655;
    static constexpr auto kName = "JexMsgTaskRewardGetMsg";
    TaskKind mType = TASK_MAIN_TYPE;
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mType, mTaskList); }
};

inline constexpr int32_t MSG_TASK_S2C_656 = 656;
struct JexMsgTaskRewardGetMsgAck {
    static constexpr int kId = MSG_TASK_S2C_656;
    static constexpr auto kName = "JexMsgTaskRewardGetMsgAck";
    int32_t mRet = 0;
    TaskKind mType = TASK_MAIN_TYPE;
    int32_t mAddPoint = 0;  // for the boxes of that kind
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mRet, mType, mAddPoint, mTaskList); }
};

inline constexpr int32_t MSG_TASK_S2C_658 = 658;
/// Tasks that have come further. Each names its kind itself.
struct JexMsgTaskDataMsgAck {
    static constexpr int kId = MSG_TASK_S2C_658;
    static constexpr auto kName = "JexMsgTaskDataMsgAck";
    TaskKind mType = TASK_MAIN_TYPE;
    std::vector<TaskItem> mTaskList;
    void stream(Stream& s) { s(mType, mTaskList); }
};

constexpr int32_t kMostMilestones = 50;  // a page

inline constexpr int32_t MSG_MAIN_TASK_C2S_1055 = 1055;
/// Rewards for milestones of the campaign, a page of them.
struct JexMsgMainTaskMsg {
    static constexpr int kId = MSG_MAIN_TASK_C2S_1055;
    static constexpr auto kName = "JexMsgMainTaskMsg";
    int32_t mStartIdx = 0, mCount = kMostMilestones;
    void stream(Stream& s) { s(mStartIdx, mCount); }
};

inline constexpr int32_t MSG_MAIN_TASK_S2C_1056 = 1056;
struct JexMsgMainTaskMsgAck {
    static constexpr int kId = MSG_MAIN_TASK_S2C_1056;
    static constexpr auto kName = "JexMsgMainTaskMsgAck";
    int32_t mRet = 0, mStartIdx = 0;
    int32_t mAllCount = 0;  // of all pages
    std::vector<TaskItem> mTaskList;
    void stream(Stream& s) {
        s(mRet, mStartIdx, mAllCount);
        s.list(mTaskList, kMostMilestones);
    }
};

inline constexpr int32_t MSG_MAIN_TASK_C2S_1057 = 1057;
struct JexMsgMainTaskGetMsg {
    static constexpr int kId = MSG_MAIN_TASK_C2S_1057;
    static constexpr auto kName = "JexMsgMainTaskGetMsg";
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mTaskList); }
};

inline constexpr int32_t MSG_MAIN_TASK_S2C_1058 = 1058;
struct JexMsgMainTaskGetMsgAck {
    static constexpr int kId = MSG_MAIN_TASK_S2C_1058;
    static constexpr auto kName = "JexMsgMainTaskGetMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mRet, mTaskList); }
};
