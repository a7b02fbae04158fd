#include "tasks/milestones.h"

#include <algorithm>

#include "base/text.h"
#include "common/kit/request_button.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "protocol/task.h"
#include "tables/guide.h"
#include "tables/task.h"

void Milestones::onNet(QvMsgNode& world) {
    world.on([this](const JexMsgMainTaskMsgAck& page) {
        if (page.mRet == 0) setMainLevelTaskData(page);
    });
    world.on([this](const JexMsgMainTaskGetMsgAck& claimed) {
        if (claimed.mRet != 0) return;
        for (const int32_t id : claimed.mTaskList) {
            if (mainLevelTaskList.contains(id)) mainLevelTaskList[id] = REWARD_TAKEN;
        }
        events().raise(MILESTONES_CHANGED);
    });
}

void Milestones::ask() { JexSendMsgToS(JexMsgMainTaskMsg{}); }

/// The next page begins a whole page further, whatever this one held.
void Milestones::setMainLevelTaskData(const JexMsgMainTaskMsgAck& page) {
    for (const TaskItem& task : page.mTaskList) mainLevelTaskList[task.mId] = task.mStatus;
    const int64_t next = int64_t{page.mStartIdx} + kMostMilestones;
    if (page.mStartIdx + std::ssize(page.mTaskList) >= page.mAllCount || next >= page.mAllCount) {
        return events().raise(MILESTONES_CHANGED);
    }
    const int64_t count = std::min<int64_t>(page.mAllCount - next, kMostMilestones);
    JexSendMsgToS(JexMsgMainTaskMsg{static_cast<int32_t>(next), static_cast<int32_t>(count)});
}

RewardState Milestones::state_of(int32_t milestone) const {
    const auto found = mainLevelTaskList.find(milestone);
    return found == mainLevelTaskList.end() ? REWARD_NOT_YET : found->second;
}

int32_t Milestones::getMainLevelNextTaskID() const {
    const auto next =
        std::ranges::find_if(mainLevelTaskList, [](const auto& one) { return one.second < REWARD_TAKEN; });
    return next == mainLevelTaskList.end() ? 0 : next->first;
}

void Milestones::claim(int32_t touched) const {
    constexpr int32_t kClaimAllFrom = 100;  // stage
    JexMsgMainTaskGetMsg claim{{touched}};
    if (get_battle_bag().get_main_cur_wave() >= kClaimAllFrom) {
        if (!begin_for_all(JexMsgMainTaskGetMsg::kId)) return;
        claim.mTaskList.clear();
        for (const auto& [id, state] : mainLevelTaskList) {
            if (state == REWARD_READY) claim.mTaskList.push_back(id);
        }
    }
    JexSendMsgToS(claim);
}

const TaskCsvMainLevel* milestone_of_step(int step) {
    const GuideCsv* row = get_guide_of(step);
    const auto stage = row ? to_integer(row->mPara3) : std::nullopt;
    const auto& all = get_main_level_task_list();
    const auto found = std::ranges::find_if(all, [&](const auto& milestone) { return milestone.mMainPara == stage; });
    return found == all.end() ? nullptr : &*found;
}
