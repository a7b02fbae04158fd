// The adventure journey: chapter by chapter, and nearly everything in it is done already.

#include "protocol/journey.h"

#include "standin/bag.h"
#include "tables/journey.h"

namespace {

struct Journey {
    int32_t chapter = 1;
    std::set<int32_t> taken;  // missions
};

std::vector<TaskProgress> tasks(const Account& account) {
    std::vector<TaskProgress> all;
    for (const TaskZhXCsvG* row : table_of<TaskZhXCsvG>().group(account.of<Journey>().chapter)) {
        const int32_t wanted = row->get_task_mission()->mMisPara;
        const bool taken = account.of<Journey>().taken.contains(row->mMission);
        all.push_back({row->mMission, wanted, taken ? REWARD_TAKEN : REWARD_READY});
    }
    return all;
}

RewardState chapter_state(const Account& account) {
    for (const TaskProgress& task : tasks(account)) {
        if (task.mState != REWARD_TAKEN) return REWARD_NOT_YET;
    }
    return REWARD_READY;
}

void take_task(StandIn& servers, int32_t mission) {
    const TaskZhXCsvC* chapter = get_adventure_chapter_data(servers.account.of<Journey>().chapter);
    const TaskZhXCsvG* task = chapter ? chapter->get_chapter_mission(mission) : nullptr;
    if (!task || !servers.account.of<Journey>().taken.insert(mission).second) return;
    std::vector<ItemCount> rewards;
    for (const auto& [item, count] : task->mRewards) rewards.push_back({item, count});
    give(servers, rewards, GETWAY_GUIDETASK);
}

void take_chapter(StandIn& servers) {
    Account& account = servers.account;
    const TaskZhXCsvC* chapter = get_adventure_chapter_data(account.of<Journey>().chapter);
    if (!chapter || chapter_state(account) != REWARD_READY) return;
    give(servers, chapter->mRewards, GETWAY_GUIDETASK);
    if (account.of<Journey>().chapter < get_last_chapter_id()) ++account.of<Journey>().chapter;
}

}  // namespace

void answer_journey(StandIn& servers) {
    const Account& account = servers.account;

    servers.on([&](const AdvnMsgCSGet&) {
        return AdvnMsgSCGet{0, account.of<Journey>().chapter, chapter_state(account), tasks(account)};
    });
    servers.on([&](const AdvnMsgCSPick& ask) {
        if (ask.mOpType == GUIDETASK_RWD_CHAPTER) {
            take_chapter(servers);
        } else {
            take_task(servers, ask.mTaskId);
        }
        servers.push(AdvnMsgSCRef{account.of<Journey>().chapter, chapter_state(account), tasks(account)});
        return AdvnMsgSCPick{0, ask.mOpType, ask.mChapter, ask.mTaskId};
    });
}
