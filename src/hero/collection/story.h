#pragma once

#include <cstdint>

/// Who a hero is, page by page, with the gift for having met him while it waits.
void openHeroStory(int32_t unit);
