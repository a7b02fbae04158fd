#pragma once

#include <functional>
#include <optional>

#include "base/subscription.h"

/// The balance that the web service keeps for the player: yuan; none while nobody knows it.
std::optional<double> my_voucher();
void set_my_voucher(std::optional<double> yuan);  // whatever shows a price looks again (BAG_UPDATE)

/// Asks for it: 0 where the service refuses, none where it doesn't answer. `then` is called once, however it went.
Subscription req_my_voucher(std::function<void()> then = {});
