#pragma once

#include <algorithm>
#include <map>
#include <vector>

#include "protocol/records.h"

/// How far the player is with an event's tasks. One that the server hasn't named is at its beginning.
class TaskStates {
public:
    TaskStates() = default;
    explicit TaskStates(const std::vector<TaskProgress>& tasks) { merge(tasks); }

    void merge(const std::vector<TaskProgress>& tasks) {
        for (const TaskProgress& task : tasks) by_id_[task.mID] = task;
    }
    void mark_taken(int32_t id) {
        if (const auto known = by_id_.find(id); known != by_id_.end()) known->second.mState = REWARD_TAKEN;
    }

    TaskProgress of(int32_t id) const {
        const auto known = by_id_.find(id);
        return known == by_id_.end() ? TaskProgress{.mID = id} : known->second;
    }
    bool is_done(int32_t id) const { return of(id).mState != REWARD_NOT_YET; }
    bool any_ready() const {
        return std::ranges::any_of(by_id_, [](const auto& task) { return task.second.mState == REWARD_READY; });
    }

private:
    std::map<int32_t, TaskProgress> by_id_;
};
