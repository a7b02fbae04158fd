#include "territory/cities/bounties.h"

#include <algorithm>
#include <map>

#include "base/owner.h"
#include "net/message_node.h"
#include "player/events.h"
#include "protocol/territory_city.h"
#include "tables/territory/ids.h"

namespace {

struct Bounties {
    bool mCanGetTask = false;
    std::map<int64_t, BountyState> mTaskListData;  // of the pages that have come so far
};

}  // namespace

bool getCanVal() { return session().get<Bounties>().mCanGetTask; }

void setCanVal(bool waits) {
    session().get<Bounties>().mCanGetTask = waits;
    update_red_dot(RID_LDXS_405000);
}

void recTaskMsg(const JxGetTotalTaskMsgAck& page) {
    if (page.mRet != 0) return;
    auto& tasks = session().get<Bounties>().mTaskListData;
    for (const JxStructRewardTask& task : page.mTaskList) tasks[task.mLogicID] = task.mIsTaskEnd;
    if (!page.isLast()) return;
    const auto states = std::exchange(tasks, {});
    setCanVal(std::ranges::any_of(states, [](const auto& task) { return task.second == BOUNTY_DONE; }));
}

void hear_bounty_messages(QvMsgNode& world) { world.on(recTaskMsg); }
