/*
 * Turns the tavern's constants into prices and limits. Callers get a DrawCost from draw_cost by
 * system id, then ask it for the tickets or diamonds of a number of draws. Nothing is cached here,
 * so each call looks the constants up again.
 */
#include "tables/tavern/prices.h"

#include <algorithm>
#include <cmath>

#include "tables/constant.h"
#include "tables/tavern/ids.h"

namespace {

constexpr int32_t kTen = 10;
constexpr ConstantId kWishesFromVip = 3705;

}  // namespace

ItemCount DrawCost::diamonds(int32_t draws) const {
    // Only exactly ten draws get the factor: at 0.9 and 300 gems each, ten cost 2700, while nine
    // also cost 2700 at full price.
    const double prices = draws == kTen ? draws * ten_for_gems : draws;
    return {gems.mCfgID, std::llround(static_cast<double>(gems.mCount) * prices)};
}

DrawCost draw_cost(int32_t system) {
    switch (system) {
        case SID_PUB_COMM:
            return {.free_a_day = get_const_whole(CPUB_COMMFREE), .ticket = get_const_price(CPUB_COMMCOST)};
        case SID_PUB_FRIE:
            return {.free_a_day = get_const_whole(CPUB_FRIEFREE), .ticket = get_const_price(CPUB_FRIECOST)};
        case SID_PUB_HIGH:
            return {.free_a_day = get_const_whole(CPUB_HIGHFREE),
                    .ticket = get_const_price(CPUB_HIGHCOST),
                    .gems = get_const_price(CPUB_HIGHDIAM),
                    .ten_for_gems = 0.9};
        // Gems stay at 0 here, so takes_diamonds() is false.
        case SID_PUB_HOPE: return {.ticket = get_const_price(CPUB_HOPEDIAM)};
        case SID_PUB_RACE: return {.ticket = get_const_price(CPUB_RACECOST)};
        case SID_PUB_WISH: return {.ticket = get_const_price(CPUB_WISHCOST), .gems = get_const_price(CPUB_WISHDIAM)};
        default: return {};
    }
}

// Expects a race from 1 to 5; other numbers would land on the key of some other constant.
ItemCount call_for_energy(int32_t race) { return get_const_price(CPUB_RACE_POWER1 + race - 1); }

WishLimits wish_limits() {
    return {get_const_whole(CPUB_WISHTATAL, 10'000), static_cast<int32_t>(get_const_value2(CPUB_WISHTATAL, 10))};
}

int32_t wishes_from_vip() { return get_const_whole(kWishesFromVip); }

ItemCount getHeroZHCost(int32_t grade) {
    ItemCount cost{get_const_whole(CPUB_EXCHANGE1), 0};
    if (const ConstCsv* row = get_const_of(CPUB_EXCHANGE2)) {
        const auto place = static_cast<size_t>(std::ranges::find(row->mtValueAry, grade) - row->mtValueAry.begin());
        // An unlisted grade gives a place equal to the list's size, so the count stays 0. The
        // second check covers a shorter list of amounts.
        if (place < row->mtValueAry.size() && place < row->mtValueAry2.size())
            cost.mCount = std::llround(row->mtValueAry2[place]);
    }
    return cost;
}
