#pragma once

#include "protocol/records.h"

class Node;

// Two offers, each bought once and paid out over three days. The record is the left menus':
// `menu_news().first_recharge`; EVN_FIRST_PAY tells of a change.

/// False before the server has answered, and again from a payment until it has: nothing may be sold meanwhile.
bool is_first_recharge_known();
RewardState get_first_recharge_state(int32_t day);  // by the row's id

void hear_first_recharge(Node& world);
