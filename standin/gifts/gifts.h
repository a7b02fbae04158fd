#pragma once

#include <cstdint>
#include <vector>

#include "base/cells.h"
#include "standin/till.h"

class StandIn;
struct Account;

// The gift shop's server side, a file for each kind of offer.

void answer_top_ups(StandIn& servers);
void answer_gift_plans(StandIn& servers);
void answer_gift_offers(StandIn& servers);
void answer_dynamic_gifts(StandIn& servers);

bool has_super_privilege(Account& account);

/// The numbers that came with an order.
inline std::vector<int32_t> chosen_items(const Payment& paid) {
    std::vector<int32_t> items;
    for (const double item : split_strs_to_number(paid.extension, '|')) items.push_back(static_cast<int32_t>(item));
    return items;
}
