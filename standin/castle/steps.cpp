#include "standin/castle/steps.h"

#include <algorithm>
#include <functional>

namespace {

/// The temple's own, or until it has one that of the weakest of the five best heroes.
int32_t shared_level_of(const Account& account) {
    constexpr size_t kPriests = 5;
    if (account.temple_level > 0 || account.heroes.empty()) return std::max(account.temple_level, 1);
    std::vector<int32_t> levels;
    for (const HeroBagRecord& hero : account.heroes) levels.push_back(hero.mHeroLv);
    std::ranges::sort(levels, std::greater());
    return levels[std::min(levels.size(), kPriests) - 1];
}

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
