#pragma once

#include <cstdint>

/// Tells where the coins of the patrol or of the treasure hunt come from, and leads there. The patrol's gifts are
/// opened by the hub, as ACT_XUNS_GIFT_ID.
void createActXunShiWayView(int32_t activity);
