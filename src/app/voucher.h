#pragma once

#include <functional>
#include <optional>

#include "base/subscription.h"

/// The balance that the web service keeps for the player, as it was last told: yuan; none while nobody knows it.
std::optional<double> my_voucher();
void set_my_voucher(std::optional<double> yuan);  // whatever shows a price looks again (BAG_UPDATE)

/// Asks for it. `then` is called once, with what the service has said: none where it refuses or doesn't answer, and
/// then what was known stays. What isn't answered is asked again, soon at first.
Subscription req_my_voucher(std::function<void(std::optional<double> told)> then = {});
