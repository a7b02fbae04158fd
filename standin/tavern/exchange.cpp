#include <algorithm>

#include "protocol/hero_change.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/tavern/tavern.h"
#include "tables/constant.h"
#include "tables/tavern/ids.h"
#include "tables/tavern/prices.h"
#include "tables/unit.h"

namespace {

Refusal make_offer(StandIn& servers, const HeroBagRecord& hero) {
    Tavern& tavern = servers.account.of<Tavern>();
    if (tavern.offer.hero == hero.mLogicId) return GRANTED;  // it is paid for: only the reply was lost
    const JXUnitDT* unit = get_unit_data(hero.mHeroId);
    const ItemCount price = getHeroZHCost(hero.mColor);
    const auto holds_him = [&](const auto& cell) { return cell.second.mHeroID == hero.mLogicId; };
    if (std::ranges::any_of(servers.account.temple_cells, holds_him)) return REFUSED;
    if (!unit || price.mCount <= 0 || std::ranges::count(get_const_values(CPUB_EXCHANGE3), unit->mUnitRace) == 0)
        return REFUSED;
    if (const Refusal why = take_price(servers, {price}, PUB_OPT)) return why;
    const int32_t equal = roll_hero(tavern.dice, unit->mUnitRace, unit->mMaxGrade, hero.mHeroId);
    tavern.offer = {hero.mLogicId, equal != 0 ? equal : roll_hero(tavern.dice, unit->mUnitRace, 0, hero.mHeroId)};
    return GRANTED;
}

/// The new one takes over grade and level; what the old one wore goes back into the bag.
void swap_hero(StandIn& servers, HeroBagRecord old, int32_t unit) {
    Account& account = servers.account;
    use_up(servers, {old.mLogicId});
    tell_hero_change(servers, 0, HERO_OPT_DECOM, HeroListOpt{{old.mLogicId}});
    account.heroes.push_back(
        {.mLogicId = ++account.next_id, .mHeroLv = old.mHeroLv, .mColor = old.mColor, .mHeroId = unit});
    tell_hero_change(servers, account.next_id, HERO_PRO_ADD, HeroAdded{unit, old.mColor, old.mHeroLv});
    tell_priests(servers);
    did(servers, Deed::HeroGained, 1, unit);
    did(servers, Deed::HeroExchanged);
}

}  // namespace

void answer_hero_exchange(StandIn& servers) {
    servers.on([&](const JexHeroZHMsg& ask) {
        Tavern& tavern = servers.account.of<Tavern>();
        JexHeroZHMsgAck reply{.mRet = REFUSED, .mDbID = ask.mDbID, .mOp = ask.mOp};
        const HeroBagRecord* hero = find_hero(servers.account, ask.mDbID);
        if (!hero) return reply;
        if (ask.mOp == HERO_SWAP_DRAW) {
            reply.mRet = make_offer(servers, *hero);
            reply.mCfgID = tavern.offer.unit;
        } else if (tavern.offer.hero == ask.mDbID) {
            reply.mRet = GRANTED;
            reply.mCfgID = std::exchange(tavern.offer, {}).unit;
            if (ask.mOp == HERO_SWAP_ACCEPT) swap_hero(servers, *hero, reply.mCfgID);
        }
        return reply;
    });
}
