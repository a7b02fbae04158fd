#pragma once

#include "base/event.h"

// What the windows of gifts and welfare tell each other and the hall.

inline constexpr EventKey<> EVN_FIRST_RECH{"CustomFirstRech"};
inline constexpr EventKey<> EVN_FIRST_PAY{"RefFirstPay"};
