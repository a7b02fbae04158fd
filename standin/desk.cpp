#include "standin/desk.h"

#include <ranges>

#include "standin/account.h"

namespace {

constexpr std::ptrdiff_t kLineUp = 5;
constexpr int32_t kOthersLag = 10;  // levels behind

/// What raises archers, the castle, constellations, most buildings and most leaders.
bool is_spent(int32_t item) {
    return item == 102003 || item == 102005 || item == 112001 || (item > 104002 && item <= 104011) ||
           (item > 107001 && item <= 107010);
}

}  // namespace

void settle_down(Account& account) {
    for (HeroBagRecord& hero : account.heroes | std::views::drop(kLineUp))
        hero.mHeroLv = std::max(hero.mHeroLv - kOthersLag, 1);
    for (auto& [item, count] : account.items) {
        if (is_spent(item)) count = std::min<int64_t>(count, 3);
    }
}
