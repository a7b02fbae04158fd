#include "standin/point_rewards.h"

#include "protocol/item_get_way.h"
#include "protocol/point.h"
#include "standin/bag.h"
#include "standin/server.h"
#include "tables/task.h"

namespace {

struct PointRewardsTaken {
    std::set<int32_t> ids;
};

struct PointCounters {
    std::map<int32_t, std::function<int64_t()>> by_kind;
    std::vector<std::function<std::vector<ItemCount>(int32_t)>> extras;
};

JexAwardGet claim_point_rewards(StandIn& servers, const JexAwardSend& ask) {
    const auto& counters = servers.part<PointCounters>().by_kind;
    const auto counter = counters.find(ask.mPointKind);
    JexAwardGet done{ALREADY_TAKEN, ask.mPointKind};
    std::vector<ItemCount> things;
    for (const int32_t id : ask.mPointList) {
        const PointCsv* row = get_point_data(id);
        if (!row || row->mPointKind != ask.mPointKind ||
            (counter != counters.end() && counter->second() < row->mPointGet)) {
            done.mRet = NOT_REACHED;
        } else if (servers.account.of<PointRewardsTaken>().ids.insert(id).second) {
            done.mPointList.push_back(id);
            things.insert(things.end(), row->mReward.begin(), row->mReward.end());
            for (const auto& more : servers.part<PointCounters>().extras) {
                for (const ItemCount& thing : more(id)) things.push_back(thing);
            }
        }
    }
    if (!done.mPointList.empty()) done.mRet = GRANTED;
    give(servers, things, POINT_OPT);
    return done;
}

}  // namespace

void count_points(StandIn& servers, int32_t kind, std::function<int64_t()> points) {
    servers.part<PointCounters>().by_kind[kind] = std::move(points);
}

void add_to_point_rewards(StandIn& servers, std::function<std::vector<ItemCount>(int32_t)> more) {
    servers.part<PointCounters>().extras.push_back(std::move(more));
}

bool is_point_reward_taken(const Account& account, int32_t reward) {
    return account.of<PointRewardsTaken>().ids.contains(reward);
}

void renew_point_rewards(StandIn& servers, int32_t kind) {
    for (const PointCsv* row : get_point_data_with_kind(kind))
        servers.account.of<PointRewardsTaken>().ids.erase(row->mRewardID);
}

void answer_point_rewards(StandIn& servers) {
    servers.on([&](const JexAwardSend& ask) { return claim_point_rewards(servers, ask); });
    servers.on([&](const JexPointSend& ask) {
        JexPointGet taken{ask.mPointKind, {}};
        for (const PointCsv* row : get_point_data_with_kind(ask.mPointKind)) {
            if (is_point_reward_taken(servers.account, row->mRewardID)) taken.mPointData.push_back({row->mRewardID});
        }
        return taken;
    });
}
