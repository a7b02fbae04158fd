#pragma once

#include <cstdint>

/// Who a hero is, page by page, with the gift for having met him while it waits. His
/// card has the grade in which the player has just seen him.
void openHeroStory(int32_t unit, int32_t grade);
