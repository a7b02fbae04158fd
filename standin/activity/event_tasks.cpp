#include "standin/activity/event_tasks.h"

#include <algorithm>

namespace {

constexpr std::pair<int32_t, Deed> kDeedsOfTaskTypes[] = {
    {1, Deed::StageFought},    {2, Deed::SignedIn},      {3, Deed::IdleTaken},     {5, Deed::TrialDone},
    {10, Deed::TowerFought},   {12, Deed::HeroLevelled}, {13, Deed::HeroPromoted}, {14, Deed::FriendPointsGiven},
    {15, Deed::Draw},          {16, Deed::ArenaFought},  {19, Deed::ArcherRaised}, {21, Deed::FastIdle},
    {22, Deed::BountyDone},    {24, Deed::GoodsBought},  {27, Deed::HeroPromoted}, {30, Deed::HeroDecomposed},
    {31, Deed::ChallengeDone}, {32, Deed::TrialDone},    {33, Deed::WishDraw},     {37, Deed::Draw},
    {41, Deed::BattleFought},  {51, Deed::ItemSpent}};

}  // namespace

std::vector<TaskProgress> EventTasks::count(const Done& done) {
    std::vector<TaskProgress> moved;
    for (const EventTask& task : tasks_) {
        const bool counts = std::ranges::count(kDeedsOfTaskTypes, std::pair{task.type, done.deed}) > 0;
        if (counts && (task.what == 0 || task.what == done.what)) advance(task, progress_[task.id] + done.times, moved);
    }
    return moved;
}

std::vector<TaskProgress> EventTasks::raise_to(int32_t type, int64_t progress) {
    std::vector<TaskProgress> moved;
    for (const EventTask& task : tasks_) {
        if (task.type == type) advance(task, progress, moved);
    }
    return moved;
}

void EventTasks::finish(int32_t id) {
    if (const EventTask* task = find(id)) progress_[id] = task->target;
}

void EventTasks::advance(const EventTask& task, int64_t to, std::vector<TaskProgress>& moved) {
    to = std::min(to, task.target);
    if (to <= progress_[task.id]) return;
    progress_[task.id] = to;
    moved.push_back(state_of(task));
}

std::vector<TaskProgress> EventTasks::all() const {
    std::vector<TaskProgress> states;
    for (const EventTask& task : tasks_) states.push_back(state_of(task));
    return states;
}

bool EventTasks::is_done(int32_t id) const { return find(id) && state_of(*find(id)).mState != REWARD_NOT_YET; }

Refusal EventTasks::claim(int32_t id) {
    if (!is_done(id)) return NOT_REACHED;
    return taken_.insert(id).second ? GRANTED : ALREADY_TAKEN;
}

const EventTask* EventTasks::find(int32_t id) const {
    const auto task = std::ranges::find(tasks_, id, &EventTask::id);
    return task == tasks_.end() ? nullptr : &*task;
}

TaskProgress EventTasks::state_of(const EventTask& task) const {
    const int64_t progress = progress_.contains(task.id) ? progress_.at(task.id) : 0;
    const RewardState open = progress >= task.target ? REWARD_READY : REWARD_NOT_YET;
    return {task.id, progress, taken_.contains(task.id) ? REWARD_TAKEN : open};
}
