#pragma once

#include "base/event.h"
#include "base/owner.h"
#include "protocol/small_activities.h"

class QvMsgNode;

/// The race of a new server's players for who spends most.
inline SpendRanking& spend_ranking() { return session().get<SpendRanking>(); }
inline constexpr EventKey<> RNK_USE_EVN{"RnkUse"};
inline constexpr EventKey<> RNK_USE_RED{"RnkUseRed"};
void hear_spending(QvMsgNode& world);

// The shining exchange
inline constexpr EventKey<MsgSCExchGET> PUB_EXCH_INIT{"PubExchInit"};  // for whoever has asked for the exchange
inline constexpr EventKey<MsgSCOnExch> PUB_EXCH_EVN{"PubExch"};        // something was exchanged
void hear_exchange(QvMsgNode& world);
