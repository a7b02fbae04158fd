#include "standin/castle/steps.h"

#include "standin/heroes.h"

namespace {

int32_t level_of(const Account& account, StepLimit::Kind kind) {
    const auto archers = account.trained.find(TrainingType::ARCHER);
    switch (kind) {
        case StepLimit::Castle: return account.castle_level;
        case StepLimit::Temple: return shared_level_of(account);
        case StepLimit::Hall: return account.temple_level;
        case StepLimit::Archers:
            return archers == account.trained.end() || archers->second.empty() ? 1 : archers->second.front().mLv;
        default: return 0;
    }
}

}  // namespace

Refusal take_step(StandIn& servers, const UpgradeStep& step, int32_t way) {
    if (step.at_top) return REFUSED;
    if (level_of(servers.account, step.limit.kind) < step.limit.level) return LEVEL_TOO_LOW;
    return take_price(servers, step.costs, way);
}
