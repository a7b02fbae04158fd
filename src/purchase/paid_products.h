#pragma once

#include <cstdint>

class Node;

// What has been paid for and isn't delivered yet. Until then nobody else knows that it is sold, and every window offers
// it again. The role's settings keep it, so it outlives a window, a line and the client itself; ten minutes at most,
// since the news of a delivery can be lost.

bool is_paid(int32_t product);
void keep_paid(int32_t product);
void keep_paid_through_sdk(int32_t product);
/// Its payment has failed.
void forget_paid(int32_t product);
void hear_deliveries(Node& world);
