#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "base/random.h"
#include "protocol/records.h"
#include "standin/bag.h"
#include "tables/events/event_gift.h"

// What the events share on the servers' side.

void answer_patrol(StandIn& servers);
void answer_goddess(StandIn& servers);
void answer_turntables(StandIn& servers);
void answer_tarot(StandIn& servers);
void answer_event_offers(StandIn& servers);
void answer_hall_events(StandIn& servers);
void answer_festival(StandIn& servers);

/// 1 on the first day of the round that runs.
int32_t day_of_round(int32_t system);

/// One of these rows, by their `mProb`; none of none.
template <class Row>
const Row* draw_by_weight(const std::vector<const Row*>& rows) {
    int64_t total = 0;
    for (const Row* row : rows) total += row->mProb;
    int64_t lot = LCRandAB(1, total);
    for (const Row* row : rows) {
        if ((lot -= row->mProb) <= 0) return row;
    }
    return nullptr;
}

/// Into the bag without a reward window: the event's own show tells of it.
std::vector<CfgCountPair> pay_out(StandIn& servers, const std::vector<ItemCount>& items, int32_t way);

/// The packs beside an event.
struct GiftCounter {
    std::map<int32_t, int32_t> bought;

    [[nodiscard]] Refusal sell_for_gems(StandIn& servers, const ActCsvGift* gift, int32_t way);
    bool deliver_paid(StandIn& servers, const ActCsvGift* gift, int32_t way);  // false for none
    void begin_day();

private:
    void deliver(StandIn& servers, const ActCsvGift& gift, int32_t way);

    std::vector<int32_t> daily_;
};
