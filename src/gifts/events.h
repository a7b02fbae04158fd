#pragma once

#include <cstdint>
#include <string>

#include "base/event.h"

// What the windows of gifts and welfare tell each other and the hall.

inline constexpr EventKey<> EVN_FIRST_RECH{"CustomFirstRech"};
inline constexpr EventKey<> EVN_FIRSTR_CLOSE{"CustomFirstRecharge"};
inline constexpr EventKey<> EVN_FIRST_PAY{"RefFirstPay"};
inline constexpr EventKey<> EVN_DAILY_PAY{"RefDailyPay"};
inline constexpr EventKey<> EVN_CHZLI_PAY{"RefChzhliPay"};
