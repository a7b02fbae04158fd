#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The adventure journey: chapters of tasks that lead a new player through the game.

inline constexpr int32_t MSG_DEF_C2S_1047 = 1047;
struct AdvnMsgCSGet {
    static constexpr int kId = MSG_DEF_C2S_1047;
    static constexpr auto kName = "AdvnCSGet";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_DEF_S2C_1048 = 1048;
struct AdvnMsgSCGet {
    static constexpr int kId = MSG_DEF_S2C_1048;
    static constexpr auto kName = "AdvnSCGet";
    int32_t mResult = 0;
    int32_t mChapter = 0;  // where the player is, from 1
    RewardState mChapSta = REWARD_NOT_YET;
    std::vector<TaskProgress> mTasks;
    void stream(Stream& s) { s(mResult, mChapter, mChapSta, mTasks); }
};

enum GuideTaskReward : int32_t { GUIDETASK_RWD_NOMAL = 0, GUIDETASK_RWD_CHAPTER = 1 };

inline constexpr int32_t MSG_DEF_C2S_1049 = 1049;
/// Takes the reward of a task, or of the whole chapter.
struct AdvnMsgCSPick {
    static constexpr int kId = MSG_DEF_C2S_1049;
    static constexpr auto kName = "AdvnCSPick";
    GuideTaskReward mOpType = GUIDETASK_RWD_NOMAL;
    int32_t mChapter = 0, mTaskId = 0;
    void stream(Stream& s) { s(mOpType, mChapter, mTaskId); }
};

inline constexpr int32_t MSG_DEF_S2C_1050 = 1050;
struct AdvnMsgSCPick {
    static constexpr int kId = MSG_DEF_S2C_1050;
    static constexpr auto kName = "AdvnSCPick";
    int32_t mResult = 0;
    GuideTaskReward mOpType = GUIDETASK_RWD_NOMAL;
    int32_t mChapter = 0, mTaskId = 0;
    void stream(Stream& s) { s(mResult, mOpType, mChapter, mTaskId); }
};

inline constexpr int32_t MSG_DEF_S2C_1052 = 1052;
/// All of the chapter once more, after a change.
struct AdvnMsgSCRef {
    static constexpr int kId = MSG_DEF_S2C_1052;
    static constexpr auto kName = "AdvnSCRef";
    int32_t mChapter = 0;
    RewardState mChapSta = REWARD_NOT_YET;
    std::vector<TaskProgress> mTasks;
    void stream(Stream& s) { s(mChapter, mChapSta, mTasks); }
};
