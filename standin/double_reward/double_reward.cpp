// The three events that double rewards take turns, two days each.

#include "standin/double_reward/double_reward.h"

#include "protocol/maze.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "tables/double_reward/ids.h"

namespace {

constexpr int64_t kDaySeconds = 86400, kTurnDays = 2;
constexpr int32_t kDoubles[] = {ACT_DOUBLE_ID1, ACT_DOUBLE_ID2, ACT_DOUBLE_ID3};

DoublePeriod running_double() {
    const int64_t day_began = now_seconds() + daily_reset_in() - kDaySeconds;
    const int64_t day = day_began / kDaySeconds;
    const int64_t start = day_began - day % kTurnDays * kDaySeconds;
    return {kDoubles[day / kTurnDays % std::ssize(kDoubles)], static_cast<int32_t>(start),
            static_cast<int32_t>(start + kTurnDays * kDaySeconds)};
}

}  // namespace

int reward_factor(int32_t activity) { return running_double().mActID == activity ? 2 : 1; }

void answer_double_reward(StandIn& servers) {
    servers.on([](const JexMsgActDoubleDataMsg&) { return JexMsgActDoubleDataMsgAck{0, {running_double()}}; });
}
