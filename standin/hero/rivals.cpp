// The heroes of other players.

#include "standin/hero/rivals.h"

#include <algorithm>

#include "standin/battle/opponents.h"
#include "standin/neighbours.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/item.h"
#include "tables/power.h"
#include "tables/unit.h"

namespace {

constexpr int64_t kHeroIdsOfOnePlayer = 100'000;

/// Four pieces of equipment for the hero's race, the best that his grade would wear.
std::vector<UserHeroEquip> gear_of_rival(int32_t unit, int32_t grade) {
    std::vector<UserHeroEquip> worn(EP_SHOES);
    for (const JXItemCsv& item : table_of<JXItemCsv>().rows()) {
        const bool fits = item.mItemEquip >= EP_WEAPON && item.mItemEquip <= EP_SHOES && item.getEquipType(unit) > 0;
        if (fits && item.get_limit_color() <= grade)
            worn[static_cast<size_t>(item.mItemEquip) - 1].mCfgID = item.mItemID;
    }
    return worn;
}

/// As others see one of the player's own.
UserHeroRecord seen_from_outside(const HeroBagRecord& hero) {
    UserHeroRecord seen{hero.mLogicId, hero.mHeroLv, 0, hero.mColor, hero.mWakeLv, hero.mHeroId, hero.mPower};
    for (const HeroEquip& worn : hero.mEquip) seen.mEquip.push_back({worn.mEqType, worn.mCfgID});
    return seen;
}

}  // namespace

UserHeroRecord hero_of_neighbour(int64_t player, int32_t unit) {
    const JXUnitDT* kind = get_unit_data(unit);
    const auto place = static_cast<int32_t>(std::clamp<int64_t>(player - kFirstNeighbour, 0, kNeighbours));
    const auto [same, level, grade] = hero_at_level(unit, kHighestNeighbourLevel - place);
    return {.mDbID = player * kHeroIdsOfOnePlayer + unit,
            .mHeroLv = level,
            .mColor = grade,
            .mCfgID = unit,
            .mPower = static_cast<int64_t>(power_of_base_hero(level, grade, kind))};
}

void answer_rivals_heroes(StandIn& servers) {
    servers.on([&](const JexUserHeroGetReq& ask) {
        JexUserHeroGetRst theirs{.mUid = ask.mUid};
        for (const int64_t id : ask.heroIds) {
            const auto unit = static_cast<int32_t>(id % kHeroIdsOfOnePlayer);
            const auto own = std::ranges::find(servers.account.heroes, id, &HeroBagRecord::mLogicId);
            if (ask.mUid == servers.account.role_id && own != servers.account.heroes.end()) {
                theirs.mHeros.push_back(seen_from_outside(*own));
                continue;
            }
            const auto defender = defender_of(servers.account, ask.mUid, id);
            if (!defender && !get_unit_data(unit)) continue;
            UserHeroRecord& hero = theirs.mHeros.emplace_back(defender.value_or(hero_of_neighbour(ask.mUid, unit)));
            hero.mEquip = gear_of_rival(hero.mCfgID, hero.mColor);
        }
        return theirs;
    });
}
