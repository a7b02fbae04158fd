#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"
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

struct JexMsgCommonTaskDataMsg {
    static constexpr int kId = MSG_TASK_C2S_651;
    static constexpr auto kName = "JexMsgCommonTaskDataMsg";
    void stream(Stream&) {}
};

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

struct JexMsgMainTaskDataMsg {
    static constexpr int kId = MSG_TASK_C2S_653;
    static constexpr auto kName = "JexMsgMainTaskDataMsg";
    void stream(Stream&) {}
};

struct JexMsgMainTaskDataMsgAck {
    static constexpr int kId = MSG_TASK_S2C_654;
    static constexpr auto kName = "JexMsgMainTaskDataMsgAck";
    int32_t mRet = 0;
    std::vector<TaskItem> mMainTaskList;
    void stream(Stream& s) { s(mRet, mMainTaskList); }
};

/// Takes the rewards of tasks of one kind.
struct JexMsgTaskRewardGetMsg {
    static constexpr int kId = MSG_TASK_C2S_655;
    static constexpr auto kName = "JexMsgTaskRewardGetMsg";
    TaskKind mType = TASK_MAIN_TYPE;
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mType, mTaskList); }
};

struct JexMsgTaskRewardGetMsgAck {
    static constexpr int kId = MSG_TASK_S2C_656;
    static constexpr auto kName = "JexMsgTaskRewardGetMsgAck";
    int32_t mRet = 0;
    TaskKind mType = TASK_MAIN_TYPE;
    int32_t mAddPoint = 0;  // for the boxes of that kind
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mRet, mType, mAddPoint, mTaskList); }
};

/// Tasks that have come further. Each names its kind itself.
struct JexMsgTaskDataMsgAck {
    static constexpr int kId = MSG_TASK_S2C_658;
    static constexpr auto kName = "JexMsgTaskDataMsgAck";
    TaskKind mType = TASK_MAIN_TYPE;
    std::vector<TaskItem> mTaskList;
    void stream(Stream& s) { s(mType, mTaskList); }
};

constexpr int32_t kMostMilestones = 50;  // a page

/// Rewards for milestones of the campaign, a page of them.
struct JexMsgMainTaskMsg {
    static constexpr int kId = MSG_MAIN_TASK_C2S_1055;
    static constexpr auto kName = "JexMsgMainTaskMsg";
    int32_t mStartIdx = 0, mCount = kMostMilestones;
    void stream(Stream& s) { s(mStartIdx, mCount); }
};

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

struct JexMsgMainTaskGetMsg {
    static constexpr int kId = MSG_MAIN_TASK_C2S_1057;
    static constexpr auto kName = "JexMsgMainTaskGetMsg";
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mTaskList); }
};

struct JexMsgMainTaskGetMsgAck {
    static constexpr int kId = MSG_MAIN_TASK_S2C_1058;
    static constexpr auto kName = "JexMsgMainTaskGetMsgAck";
    int32_t mRet = 0;
    std::vector<int32_t> mTaskList;
    void stream(Stream& s) { s(mRet, mTaskList); }
};

void add_task_messages(MessageCatalogue& all);
