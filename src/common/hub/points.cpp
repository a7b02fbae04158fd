#include "common/hub/points.h"

#include <map>

#include "net/packet_mgr.h"
#include "protocol/point.h"

namespace {

struct ClaimedRewards {
    std::map<int32_t, std::set<int32_t>> by_kind;
};

}  // namespace

std::set<int32_t>& claimed_point_rewards(int32_t kind) { return session().get<ClaimedRewards>().by_kind[kind]; }

void sendPointGet(int32_t kind) { JexSendMsgToS(JexPointSend{.mPointKind = kind}); }

void sendPointAwardGet(int32_t kind, int32_t reward) {
    JexSendMsgToS(JexAwardSend{.mPointKind = kind, .mPointList = {reward}});
}
