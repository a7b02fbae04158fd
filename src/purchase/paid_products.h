#pragma once

#include <cstdint>
#include <optional>

class Node;

// What is being paid for, until every window knows that it was delivered. Nobody else knows by then that it is sold,
// and every window offers it again. The role's settings keep it, so it outlives a window, a line and the client itself;
// ten minutes at most, since the news of a delivery can be lost.

bool is_paid(int32_t product);

/// Before the web service is asked for it: out of this balance; none where points pay.
void keep_paid(int32_t product, int32_t yuan, std::optional<double> balance);
void keep_paid_through_sdk(int32_t product, int32_t yuan);
void keep_taken(int32_t product);  // the service has agreed to it
/// Its payment has failed.
void forget_paid(int32_t product);

/// The service may still be booking another payment. Until it has, it refuses this one, which counts as paid meanwhile.
bool waits_for_others(int32_t product);

void hear_deliveries(Node& world);
