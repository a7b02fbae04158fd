#include "hero/roster.h"

#include <algorithm>

#include "net/packet_mgr.h"
#include "player/battle_bag.h"

std::vector<int64_t> getHeroSortedList(int32_t race) {
    std::vector<std::pair<std::array<int32_t, 5>, int64_t>> ranked;
    for (const QvBagHERO* hero : get_battle_bag().get_units_by_kind(OBJT_HERO)) {
        const int32_t own_race = hero->get_unit_race();
        if (race != RACE_ALL && own_race != race) continue;
        ranked.push_back({{-hero->mBatTag, -hero->mHeroUseLv, -hero->mColor, own_race, hero->mCfgID}, hero->mDbID});
    }
    std::ranges::sort(ranked);
    std::vector<int64_t> heroes;
    for (const auto& [order, hero] : ranked) heroes.push_back(hero);
    return heroes;
}

std::vector<int64_t> getHerosWithRaceType(int32_t race, std::vector<int64_t> heroes) {
    if (race == RACE_ALL) return heroes;
    std::erase_if(heroes, [race](int64_t id) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
        return !hero || hero->get_unit_race() != race;
    });
    return heroes;
}

void sendHeroLockMsg(int64_t hero, int32_t lockSt) { JexSendMsgToS(JexHeroLockReq{hero, lockSt}); }
