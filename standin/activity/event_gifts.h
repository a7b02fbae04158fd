#pragma once

#include <cstdint>
#include <functional>

#include "standin/refusals.h"

class StandIn;

/// One request (1119) buys the gifts of several events, free or for diamonds. Each says what a gift of its own does.
void sell_event_gifts(StandIn& servers, int32_t activity, std::function<Refusal(int32_t gift, int32_t type)> deliver);
