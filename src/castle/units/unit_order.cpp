#include "castle/units/unit_order.h"

#include <algorithm>
#include <tuple>

#include "castle/next_steps.h"
#include "player/battle_bag.h"

UnitShelves sort_unit_cards(const std::vector<int32_t>& units, TeamMemberType group, int32_t newcomer) {
    UnitShelves shelves;
    for (const int32_t unit : units) (own_level_of(unit) > 0 ? shelves.owned : shelves.locked).push_back(unit);
    std::ranges::sort(shelves.owned, {}, [&](int32_t unit) {
        return std::tuple(unit == newcomer, !get_battle_bag().check_on_team(group, unit), -own_level_of(unit), unit);
    });
    std::ranges::sort(shelves.locked, {}, [](int32_t unit) { return std::pair(!can_active_unit(unit), unit); });
    return shelves;
}
