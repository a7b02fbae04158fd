// What waits for the player, as far as only the server knows it.

#include "protocol/red_dot.h"
#include "standin/server.h"
#include "tables/system_ids.h"

namespace {

struct News {
    std::set<int32_t> systems = {SID_PUB, SID_MINE, SID_MAIL, SID_TASK_ID, F_FULI_ID};  // where something waits
};

}  // namespace

void answer_red_dots(StandIn& servers) {
    std::set<int32_t>& news = servers.account.of<News>().systems;

    servers.on([&](const JexRedDataReq& ask) {
        JexRedDataResult known;
        for (const int32_t system : news) {
            if (ask.mSystemId == 0 || ask.mSystemId == system) known.mRedData.push_back({system, 1});
        }
        return known;
    });
    servers.on([&](const JexRedCancelReq& seen) {
        news.erase(seen.mSystemId);
        return JexRedCancelResult{0, seen.mSystemId};
    });
}
