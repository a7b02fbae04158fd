#pragma once

#include "net/message.h"
#include "protocol/message_ids.h"
#include "protocol/records.h"

// The adventure journey: chapters of tasks that lead a new player through the game.

struct AdvnMsgCSGet {
    static constexpr int kId = MSG_DEF_C2S_1047;
    static constexpr auto kName = "AdvnCSGet";
    void stream(Stream&) {}
};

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

/// Takes the reward of a task, or of the whole chapter.
struct AdvnMsgCSPick {
    static constexpr int kId = MSG_DEF_C2S_1049;
    static constexpr auto kName = "AdvnCSPick";
    GuideTaskReward mOpType = GUIDETASK_RWD_NOMAL;
    int32_t mChapter = 0, mTaskId = 0;
    void stream(Stream& s) { s(mOpType, mChapter, mTaskId); }
};

struct AdvnMsgSCPick {
    static constexpr int kId = MSG_DEF_S2C_1050;
    static constexpr auto kName = "AdvnSCPick";
    int32_t mResult = 0;
    GuideTaskReward mOpType = GUIDETASK_RWD_NOMAL;
    int32_t mChapter = 0, mTaskId = 0;
    void stream(Stream& s) { s(mResult, mOpType, mChapter, mTaskId); }
};

/// All of the chapter once more, after a change.
struct AdvnMsgSCRef {
    static constexpr int kId = MSG_DEF_S2C_1052;
    static constexpr auto kName = "AdvnSCRef";
    int32_t mChapter = 0;
    RewardState mChapSta = REWARD_NOT_YET;
    std::vector<TaskProgress> mTasks;
    void stream(Stream& s) { s(mChapter, mChapSta, mTasks); }
};

void add_journey_messages(MessageCatalogue& all);
