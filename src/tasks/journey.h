#pragma once

#include <vector>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"

/// How far the player is on the adventure journey, as the server said last. EVN_ADVEN_ENTRY tells of changes.
struct AdventureModel {
    int32_t mChapRun = 1;
    RewardState mChapSta = REWARD_NOT_YET;
    std::vector<TaskProgress> mTasks;  // of that chapter
};
inline AdventureModel& get_adventure_model() { return session().get<AdventureModel>(); }

inline constexpr EventKey<> EVN_ADVEN_ENTRY{"AdvnEntryUI"};
