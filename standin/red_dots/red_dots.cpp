#include "standin/red_dots/red_dots.h"

#include "protocol/red_dot.h"
#include "standin/server.h"

void light_red_dot(StandIn& servers, int32_t system) {
    servers.account.of<RedNews>().systems.insert(system);
    servers.push(JexRedDataResult{.mRedData = {{system, 1}}});
}

void answer_red_dots(StandIn& servers) {
    std::set<int32_t>& news = servers.account.of<RedNews>().systems;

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
