#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/cells.h"
#include "purchase/road.h"

// The question that stands between a product and its purchase: in the mall always, and everywhere before the player's
// points or balance pay though nobody has told him so.

struct BuyQuestion {
    std::string title;  // "": the layout's own
    std::string text;
    std::vector<ItemCount> itemList;
    std::function<int32_t()> times_left;  // of a pack with a limit, which is bought elsewhere, too
};

/// For packs, diamonds, month cards, the privilege and the advanced pass alike: a yes goes down the purchase road.
void onBuyGift(const Purchase& offer, const BuyQuestion& question);

/// Levels of the activity pass for diamonds, as many as a slider says. `buy` hears the level that he wants to reach.
void onBuyPassCardLv(int32_t card_lv, int32_t point_lv, std::function<void(int32_t target)> buy);

/// Where the slider stands for 1 to `most` levels, and back. Steps are whole percents while there is room for that;
/// what is left over lies before the first one.
struct LevelSlider {
    int32_t most = 1;

    float percent_of(int32_t levels) const;
    int32_t levels_at(float percent) const;

private:
    float step() const;
};
