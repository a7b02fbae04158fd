#include "territory/cities/bounties.h"

#include "base/owner.h"
#include "net/message_node.h"
#include "player/events.h"
#include "protocol/territory_city.h"
#include "tables/red_ids.h"

namespace {

struct Bounties {
    bool waits = false;
    bool coming = false;  // the same of the pages that have come so far
};

}  // namespace

bool getCanVal() { return session().get<Bounties>().waits; }

void setCanVal(bool waits) {
    session().get<Bounties>().waits = waits;
    update_red_dot(RID_LDXS_405000);
}

void hear_bounty_messages(QvMsgNode& world) {
    world.on([](const JxGetTotalTaskMsgAck& page) {
        if (page.mRet != 0) return;
        bool& waits = session().get<Bounties>().coming;
        for (const JxStructRewardTask& task : page.mTaskList) waits |= task.mIsTaskEnd == BOUNTY_DONE;
        if (page.isLast()) setCanVal(std::exchange(waits, false));
    });
}
