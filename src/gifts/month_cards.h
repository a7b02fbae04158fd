#pragma once

#include <cstdint>

#include "base/event.h"
#include "protocol/mall.h"

class Node;

/// One of the cards that give something every day while they run.
struct MonthCardState {
    int64_t end = 0;  // by `get_local_time`; 0: it doesn't run
    bool taken_today = false;
    int32_t mMonLv = 0;

    bool runs() const;
    bool reward_waits() const { return runs() && !taken_today; }
};

/// None before the server has told of this type.
const MonthCardState* getMonthCardData(MonthCardType type);

void sendMonthCardDataMsg();
void hear_month_cards(Node& world);

inline constexpr EventKey<> EVN_MONTH_CARDS{"MonthCards"};
