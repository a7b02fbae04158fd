// The adventure journey, chapter by chapter. What the player did before a chapter began counts for it.

#include "protocol/journey.h"

#include <algorithm>
#include <optional>

#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/tasks/task_book.h"
#include "tables/journey.h"

namespace {

struct JourneyTold {
    std::optional<std::string> bytes;  // none before the client has asked
};

AdvnMsgSCRef current_chapter(StandIn& servers) {
    const TaskBook& book = servers.account.of<TaskBook>();
    AdvnMsgSCRef now{book.chapter};
    for (const TaskZhXCsvG* row : table_of<TaskZhXCsvG>().group(book.chapter)) {
        const int64_t wanted = row->get_task_mission()->mMisPara;
        const bool taken = book.missions.contains(row->mMission);
        const int64_t progress = taken ? wanted : std::min(progress_of(servers, row->mMission, book.ever.done), wanted);
        now.mTasks.push_back({row->mMission, progress, reward_state(progress >= wanted, taken)});
    }
    const auto is_taken = [](const TaskProgress& task) { return task.mState == REWARD_TAKEN; };
    now.mChapSta = reward_state(std::ranges::all_of(now.mTasks, is_taken), book.chapter_taken);
    return now;
}

void push_journey_changes(StandIn& servers) {
    auto& told = servers.part<JourneyTold>().bytes;
    if (!told) return;
    const AdvnMsgSCRef now = current_chapter(servers);
    if (std::exchange(*told, encode(now)) != *told) servers.push(now);
}

Refusal refusal_for(RewardState state) {
    return state == REWARD_READY ? GRANTED : state == REWARD_TAKEN ? ALREADY_TAKEN : NOT_REACHED;
}

Refusal take_mission(StandIn& servers, const TaskZhXCsvC& chapter, int32_t mission) {
    const std::vector<TaskProgress> tasks = current_chapter(servers).mTasks;
    const auto task = std::ranges::find(tasks, mission, &TaskProgress::mID);
    if (const Refusal why = task == tasks.end() ? REFUSED : refusal_for(task->mState)) return why;
    std::vector<ItemCount> rewards;
    for (const auto& [item, count] : chapter.get_chapter_mission(mission)->mRewards) rewards.push_back({item, count});
    servers.account.of<TaskBook>().missions.insert(mission);
    give(servers, rewards, GETWAY_GUIDETASK);
    return GRANTED;
}

Refusal take_chapter(StandIn& servers, const TaskZhXCsvC& chapter) {
    if (const Refusal why = refusal_for(current_chapter(servers).mChapSta)) return why;
    TaskBook& book = servers.account.of<TaskBook>();
    book.chapter_taken = book.chapter >= get_last_chapter_id();
    if (!book.chapter_taken) ++book.chapter;
    give(servers, chapter.mRewards, GETWAY_GUIDETASK);
    return GRANTED;
}

}  // namespace

void answer_journey(StandIn& servers) {
    TaskBook& book = servers.account.of<TaskBook>();

    servers.for_veteran([&] {
        book.chapter = std::max(1, get_last_chapter_id() - 1);
        book.ever.done.add(Deed::StarLit);
        book.ever.done.add(Deed::Draw, 17);
        book.ever.done.add(Deed::TowerFloorWon, 12);
    });
    on_tick(servers, [&] { push_journey_changes(servers); });  // after whatever deed: the tasks' book counts those

    servers.on([&](const AdvnMsgCSGet&) {
        const AdvnMsgSCRef now = current_chapter(servers);
        servers.part<JourneyTold>().bytes = encode(now);
        return AdvnMsgSCGet{GRANTED, now.mChapter, now.mChapSta, now.mTasks};
    });
    servers.on([&](const AdvnMsgCSPick& ask) {
        const TaskZhXCsvC* chapter = ask.mChapter == book.chapter ? get_adventure_chapter_data(book.chapter) : nullptr;
        const Refusal why = !chapter                               ? REFUSED
                            : ask.mOpType == GUIDETASK_RWD_CHAPTER ? take_chapter(servers, *chapter)
                                                                   : take_mission(servers, *chapter, ask.mTaskId);
        push_journey_changes(servers);
        return AdvnMsgSCPick{why, ask.mOpType, ask.mChapter, ask.mTaskId};
    });
}
