#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The desert maze: a board of 15 tasks with boxes between them. And the times at which things bring twice as much.

inline constexpr int32_t MSG_MAZE_TASK_C2S_1073 = 1073;
struct JexMsgActMazeTaskDataMsg {
    static constexpr int kId = MSG_MAZE_TASK_C2S_1073;
    static constexpr auto kName = "JexMsgActMazeTaskDataMsg";
    int32_t mActID = 0;
    void stream(Stream& s) { s(mActID); }
};

inline constexpr int32_t MSG_MAZE_TASK_S2C_1074 = 1074;
struct JexMsgActMazeTaskDataMsgAck {
    static constexpr int kId = MSG_MAZE_TASK_S2C_1074;
    static constexpr auto kName = "JexMsgActMazeTaskDataMsgAck";
    int32_t mRet = 0;
    int32_t mActID = 0;
    std::vector<TaskProgress> mTaskList;
    std::map<int32_t, int32_t> mBoxList;  // by box: a RewardState
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mTaskList, mBoxList);
    }
};

inline constexpr int32_t MSG_MAZE_TASK_C2S_1075 = 1075;
struct JexMsgActMazeTaskGetMsg {
    static constexpr int kId = MSG_MAZE_TASK_C2S_1075;
    static constexpr auto kName = "JexMsgActMazeTaskGetMsg";
    int32_t mActID = 0, mTaskID = 0;
    void stream(Stream& s) { s(mActID, mTaskID); }
};

inline constexpr int32_t MSG_MAZE_TASK_S2C_1076 = 1076;
struct JexMsgActMazeTaskGetMsgAck {
    static constexpr int kId = MSG_MAZE_TASK_S2C_1076;
    static constexpr auto kName = "JexMsgActMazeTaskGetMsgAck";
    int32_t mRet = 0, mActID = 0, mTaskID = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mTaskID, mItemList);
    }
};

inline constexpr int32_t MSG_MAZE_TASK_C2S_1077 = 1077;
struct JexMsgActMazeBoxGetMsg {
    static constexpr int kId = MSG_MAZE_TASK_C2S_1077;
    static constexpr auto kName = "JexMsgActMazeBoxGetMsg";
    int32_t mActID = 0, mBoxID = 0;
    void stream(Stream& s) { s(mActID, mBoxID); }
};

inline constexpr int32_t MSG_MAZE_TASK_S2C_1078 = 1078;
struct JexMsgActMazeBoxGetMsgAck {
    static constexpr int kId = MSG_MAZE_TASK_S2C_1078;
    static constexpr auto kName = "JexMsgActMazeBoxGetMsgAck";
    int32_t mRet = 0, mActID = 0, mBoxID = 0;
    std::vector<CfgCountPair> mItemList;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mActID, mBoxID, mItemList);
    }
};

inline constexpr int32_t MSG_MAZE_TASK_S2C_1080 = 1080;
struct JexMsgActMazeTaskNotifyMsgAck {
    static constexpr int kId = MSG_MAZE_TASK_S2C_1080;
    static constexpr auto kName = "JexMsgActMazeTaskNotifyMsgAck";
    int32_t mActID = 0;
    std::vector<TaskProgress> mTaskList;
    void stream(Stream& s) { s(mActID, mTaskList); }
};

inline constexpr int32_t MSG_ACT_DOUBLE_C2S_1059 = 1059;
struct JexMsgActDoubleDataMsg {
    static constexpr int kId = MSG_ACT_DOUBLE_C2S_1059;
    static constexpr auto kName = "JexMsgActDoubleDataMsg";
    void stream(Stream&) {}
};

struct DoublePeriod {
    int32_t mActID = 0;
    int32_t mStartTime = 0, mEndTime = 0;  // server time; the end no longer counts
    void stream(Stream& s) { s(mActID, mStartTime, mEndTime); }
};

inline constexpr int32_t MSG_ACT_DOUBLE_S2C_1060 = 1060;
struct JexMsgActDoubleDataMsgAck {
    static constexpr int kId = MSG_ACT_DOUBLE_S2C_1060;
    static constexpr auto kName = "JexMsgActDoubleDataMsgAck";
    int32_t mRet = 0;
    std::vector<DoublePeriod> mActList;
    void stream(Stream& s) { s(mRet, mActList); }
};
