#pragma once

#include "net/stream.h"

// Small records that messages of many features carry.

/// So many of a thing.
struct CfgCountPair {
    int32_t mCfgID = 0, mCount = 0;
    void stream(Stream& s) { s(mCfgID, mCount); }
};

/// How far what the player can earn has come: a task, a day, a box.
enum RewardState : int32_t { REWARD_NOT_YET = 0, REWARD_READY = 1, REWARD_TAKEN = 2 };

/// What a request wants that serves for both.
enum AskOrTake : int32_t { OPT_ASK = 0, OPT_TAKE = 1 };

/// The state of one task. Pushes name only the tasks that have changed.
struct TaskProgress {
    int32_t mID = 0;
    int64_t mProgress = 0;
    RewardState mState = REWARD_NOT_YET;
    void stream(Stream& s) { s(mID, mProgress, mState); }
};

constexpr int32_t kMostChanges = 51;  // of tasks in one push; more are lost

/// Where a message stands that carries a part of a long list.
enum ListPart : int32_t { LIST_FIRST = 0, LIST_MIDDLE = 1, LIST_LAST = 2 };
