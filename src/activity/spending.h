#pragma once

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"
#include "protocol/small_activities.h"
#include "tables/events/entries.h"

class QvMsgNode;

/// What is counted for a week: spent diamonds, draws or wishes.
inline SpendRanking& spend_ranking() { return session().get<SpendRanking>(); }
/// Its stages that the tables know, with what the server says of each. None: there is nothing to see in it.
struct SpendStage {
    const SpendTier* tier;
    RewardState state;
};
std::vector<SpendStage> spend_stages();
inline constexpr EventKey<> RNK_USE_EVN{"RnkUse"};
inline constexpr EventKey<> RNK_USE_RED{"RnkUseRed"};
void hear_spending(QvMsgNode& world);
