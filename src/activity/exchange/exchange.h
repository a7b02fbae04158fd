#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/event.h"
#include "protocol/small_activities.h"

struct ActCsvExItemPool;

// Two exchanges share one window: ACT_RCDH_ID takes the treasure hunt's coins, ACT_EXCH_ID is the weekly shining one.

struct ExchangeOffer {
    const ActCsvExItemPool* row;
    int32_t left;  // times
};
/// What can still be had first, then by their places. None before the server has told the counts.
std::optional<std::vector<ExchangeOffer>> get_exchange_offers(int32_t activity);
int32_t get_exchange_left(int32_t activity, const ActCsvExItemPool& row);  // times
int32_t get_exchange_coin(int32_t activity);

void sendActExchangeDataMsg(int32_t activity);
void sendActExchangeGetMsg(int32_t activity, const ActCsvExItemPool& row, int32_t times);
inline constexpr EventKey<MsgSCOnExch> PUB_EXCH_EVN{"PubExch"};  // the shining one has given something

void add_exchanges();
void createActExchangeView(int32_t activity);
