#pragma once

#include "standin/bag.h"
#include "tables/castle/upgrade_step.h"

/// Takes the price of a step, unless there is no next level or its limit holds.
[[nodiscard]] Refusal take_step(StandIn& servers, const UpgradeStep& step, int32_t way);
