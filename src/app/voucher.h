#pragma once

#include <functional>
#include <optional>

#include "base/owner.h"
#include "base/subscription.h"

/// The balance that the web service keeps for the player.
struct Voucher {
    std::optional<double> mVoucher;  // yuan; none while nobody knows it
};
inline std::optional<double>& my_voucher() { return session().get<Voucher>().mVoucher; }

/// Asks for it: 0 where the service refuses, none where it doesn't answer. `then` is called once, however it went.
Subscription req_my_voucher(std::function<void()> then = {});
