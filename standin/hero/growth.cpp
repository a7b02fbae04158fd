// Heroes rise and awaken, and the player buys room for more of them.

#include "standin/hero/growth.h"

#include <algorithm>

#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/heroes.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item_kinds.h"

namespace {

/// By his grade, and by how far one may be ahead of the weakest priest.
int32_t highest_level_of(Account& account, const HeroBagRecord& hero) {
    const std::vector<int64_t> priests = priests_of(account);
    const int32_t shared = priests.empty() ? 1 : find_hero(account, priests.back())->mHeroLv;
    int32_t ahead = 0;
    for (const HeroCsvLvUpLmt& limit : get_hero_lvUp_lmt()) {
        if (limit.mHeroVhaLv <= shared) ahead = limit.mHeroMaxLv;
    }
    const HeroGrade* grade = get_grade_of(hero.mColor);
    return std::min(ahead, grade ? grade->mMaxLv : 0);
}

bool rises_in_the_temple(const Account& account, int64_t hero) {
    return account.temple_level > 0 ||
           std::ranges::any_of(account.temple_cells, [hero](const auto& cell) { return cell.second.mHeroID == hero; });
}

void give_heroes_to_raise(Account& account) {
    constexpr int32_t kWhaleKnight = 10205, kMarshal = 10505;
    std::erase_if(account.heroes,
                  [](const HeroBagRecord& hero) { return std::ranges::count(kKindsNeverMet, hero.mHeroId); });
    account.heroes.push_back(
        {.mLogicId = kTopHero, .mHeroLv = 68, .mColor = HGID_15, .mHeroId = kWhaleKnight, .mPowerRank = 7});
    account.heroes.push_back({.mLogicId = kLowHero, .mHeroLv = 1, .mColor = HGID_6, .mHeroId = kMarshal});
    for (int copies = 0; copies < 2; ++copies) {
        account.heroes.push_back(
            {.mLogicId = ++account.next_id, .mHeroLv = 1, .mColor = HGID_4, .mHeroId = kWhaleKnight});
    }
    for (const auto& [item, least] : get_LvUp_cost(1, 200)) account.items[item] = std::max(account.items[item], least);
}

}  // namespace

Refusal raise_level(StandIn& servers, int64_t id, const HeroLvUpOpt& step) {
    Account& account = servers.account;
    HeroBagRecord* hero = find_hero(account, id);
    if (!hero || step.mHeroLv != hero->mHeroLv || step.mPurLv <= step.mHeroLv) return REFUSED;
    if (rises_in_the_temple(account, id) || step.mPurLv > highest_level_of(account, *hero)) return NOT_REACHED;
    if (const Refusal why = take_price(servers, get_LvUp_cost(step.mHeroLv, step.mPurLv))) return why;
    hero->mHeroLv = step.mPurLv;
    servers.push(JexMsgHeroUpdate{account.role_id, id, HERO_PRO_LVUP, HeroLevelled{step.mPurLv, step.mHeroLv}});
    did(servers, Deed::HeroLevelled, step.mPurLv - step.mHeroLv, step.mPurLv);
    return GRANTED;
}

Refusal awaken(StandIn& servers, int64_t id, const std::vector<int64_t>& copies) {
    Account& account = servers.account;
    const HeroBagRecord* hero = find_hero(account, id);
    const QvWakeLv* next = hero && is_max_grade(hero->mColor) ? get_cfg_wake(hero->mWakeLv + 1) : nullptr;
    if (!next) return NOT_REACHED;
    const HeroBagRecord* copy = copies.size() == 1 ? find_hero(account, copies.front()) : nullptr;
    if (!copy || copy->mHeroId != hero->mHeroId || copy->mColor != HGID_4 || copy->mIsLock != 0) return REFUSED;
    if (const Refusal why = take_price(servers, {{ITM_MY_GOLD, static_cast<int64_t>(next->mCoins)}})) return why;
    use_up(servers, copies);
    find_hero(account, id)->mWakeLv = next->mLvWake;
    servers.push(JexMsgHeroUpdate{account.role_id, id, HERO_PRO_WAKEUP, HeroAwakened{next->mLvWake, copies}});
    did(servers, Deed::HeroAwakened, 1, next->mLvWake);
    return GRANTED;
}

void answer_hero_growth(StandIn& servers) {
    Account& account = servers.account;

    servers.for_veteran([&] { give_heroes_to_raise(account); });
    servers.for_newcomer([&] {  // enough to learn what the level button does
        for (const auto& [item, least] : get_LvUp_cost(1, 6))
            account.items[item] = std::max(account.items[item], least);
    });
    servers.on([&](const JexMsgBagAdd& ask) {
        const auto price = get_const_whole(CHERO_BAGADD);
        const auto places = static_cast<int32_t>(get_const_value2(CHERO_BAGADD));
        const bool has_most = account.hero_room >= get_const_value(CHERO_BAG_MAX);
        const Refusal why = has_most ? HERO_BAG_IS_FULL : take_price(servers, {{ITM_MY_GEMS, price}});
        if (why == GRANTED) account.hero_room += places;
        return JexMsgBagAddBack{ask.mUid, why, price, places, account.hero_room};
    });
}
