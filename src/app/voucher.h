#pragma once

#include <cstdint>
#include <functional>

#include "base/subscription.h"

/// Asks the web service how many vouchers the player has. Called once, and only with an answer.
Subscription req_my_voucher(std::function<void(int64_t vouchers)> callback);
