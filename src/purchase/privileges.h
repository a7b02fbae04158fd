#pragma once

#include <cstdint>

class QvMsgNode;

// The privileges that the player has bought.

inline constexpr int32_t prisup_crd_gift_id = 260010;  // the super privilege

bool can_buy_tq_gift(int32_t gift);
/// Bought, though the server hasn't said so yet.
void close_tq_gift_buy(int32_t gift);
/// Rewards of the super privilege that wait to be taken.
int32_t get_super_boxs();

void hear_privileges(QvMsgNode& world);
