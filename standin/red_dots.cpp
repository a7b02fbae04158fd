// What waits for the player, as far as only the server knows it.

#include "protocol/red_dot.h"
#include "standin/server.h"

void answer_red_dots(StandIn& servers) {
    std::set<int32_t>& news = servers.account.news;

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
