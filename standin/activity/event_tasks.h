#pragma once

#include <map>
#include <set>
#include <vector>

#include "protocol/records.h"
#include "standin/deeds.h"
#include "standin/refusals.h"

/// A task as an event's table has it. Which deed each type counts is in event_tasks.cpp.
struct EventTask {
    int32_t id = 0, type = 0;
    int64_t target = 0;
    int64_t what = 0;  // only deeds about this; 0: all
};

/// How far the player is with the tasks of one round of an event.
class EventTasks {
public:
    void add(const EventTask& task) { tasks_.push_back(task); }

    /// These give the tasks that have moved, for the event's push.
    std::vector<TaskProgress> count(const Done& done);
    std::vector<TaskProgress> raise_to(int32_t type, int64_t progress);  // for a type that counts no deed
    void finish(int32_t id);                                             // the veteran's head start

    std::vector<TaskProgress> all() const;
    bool is_done(int32_t id) const;
    [[nodiscard]] Refusal claim(int32_t id);

private:
    const EventTask* find(int32_t id) const;
    TaskProgress state_of(const EventTask& task) const;
    void advance(const EventTask& task, int64_t to, std::vector<TaskProgress>& moved);

    std::vector<EventTask> tasks_;
    std::map<int32_t, int64_t> progress_;
    std::set<int32_t> taken_;
};
