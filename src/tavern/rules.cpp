#include "tavern/rules.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "player/battle_bag.h"
#include "player/hand_downs.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/item_pool.h"
#include "tables/module_rules.h"
#include "tables/tavern/ids.h"
#include "tables/unit.h"
#include "tavern/state.h"

namespace {

template <class List>
bool is_among(const List& list, int32_t value) {
    return std::ranges::count(list, static_cast<typename List::value_type>(value)) > 0;
}

}  // namespace

const PubCommonProp* getPubCommonProp(int32_t draw) {
    const auto found = std::ranges::find(kPubCommonProps, draw, &PubCommonProp::pubID);
    return found == kPubCommonProps.end() ? nullptr : &*found;
}

int32_t getPubSysID(int32_t draw) {
    if (const PubCommonProp* common = getPubCommonProp(draw)) return common->sysID;
    if (checkIsRacePub(draw)) return SID_PUB_RACE;
    return draw == PUB_WISH ? SID_PUB_WISH : 0;
}

bool checkPubIsOpen(int32_t system) {
    if (system == SID_PUB_WISH && VIP_LEVEL.ask() >= wishes_from_vip()) return true;
    return get_modoule_openSt(system);
}

std::vector<const PubCommonProp*> open_common_draws() {
    std::vector<const PubCommonProp*> open;
    for (const PubCommonProp& draw : kPubCommonProps) {
        if (draw.pubID == PUB_CHERI ? pub_model().hope().max > 0 : get_modoule_openSt(draw.sysID))
            open.push_back(&draw);
    }
    return open;
}

DrawPrice common_price(const PubCommonProp& draw, int32_t count) {
    const DrawCost cost = draw_cost(draw.sysID);
    DrawPrice price{cost.tickets(count)};
    if (!can_afford(price.cost) && cost.takes_diamonds()) {
        price.discounted = count == RECRUIT_TEN && cost.ten_for_gems < 1;
        price.cost = cost.diamonds(count);
    }
    price.free = count == RECRUIT_ONE && isFree(draw.pubID);
    price.can_pay = price.free || can_afford(price.cost);
    return price;
}

bool isFree(int32_t draw) {
    const PubCommonProp* common = getPubCommonProp(draw);
    return common && pub_model().is_known() && draw_cost(common->sysID).free_a_day > pub_model().getRecruitNum(draw);
}

bool isCanTenRecruit(int32_t draw) {
    const PubCommonProp* common = getPubCommonProp(draw);
    return common && can_afford(draw_cost(common->sysID).tickets(RECRUIT_TEN));
}

DrawPrice race_price() {
    const ItemCount cost = draw_cost(SID_PUB_RACE).ticket;
    return {.cost = cost, .can_pay = cost.mCount > 0 && can_afford(cost)};
}

int64_t getPubRacePower() { return get_battle_bag().get_my_unique_item(call_for_energy(1).mCfgID); }

bool can_call_for_energy(int32_t race) { return can_afford(call_for_energy(race)); }

const std::vector<const ItemPoolsCsv*>& getPubWishRewardTbl() { return get_itemPool(get_const_whole(CPUB_WISHITEM)); }

DrawPrice wish_price(int32_t count) {
    const DrawCost cost = draw_cost(SID_PUB_WISH);
    const WishLimits limits = wish_limits();
    const ItemCount coins = cost.tickets(count), gems = cost.diamonds(count);
    const bool by_coins = can_afford(coins) && pub_model().getRecruitNum(PUB_WISH) <= limits.items - count;
    const bool by_gems = can_afford(gems) && pub_model().getGemDrawNum(PUB_WISH) <= limits.gems - count;
    return {.cost = by_coins ? coins : gems, .can_pay = by_coins || by_gems};
}

std::vector<int32_t> getRaceTblByPubID(int32_t draw) {
    const int32_t constant = draw == PUB_CHERI || draw == PUB_HIGH ? CPUB_HOPERACE
                             : draw == PUB_WISH                    ? CPUB_WISHRACE
                             : draw == PUB_RACE_1                  ? CPUB_EXCHANGE3
                                                                   : 0;
    const std::vector<double>& races = get_const_values(constant);
    return {races.begin(), races.end()};
}

std::vector<int32_t> wish_candidates(int32_t draw) {
    const std::vector<int32_t> races = getRaceTblByPubID(draw);
    std::vector<int32_t> units;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        if (unit->is_legend_hero() && is_among(races, unit->mUnitRace)) units.push_back(unit->mUnitID);
    }
    return units;
}

bool is_in_temple(int64_t hero) { return get_battle_bag().isValhallaHeroId(hero); }

std::vector<int64_t> exchange_candidates() {
    const std::vector<int32_t> races = getRaceTblByPubID(PUB_RACE_1);
    std::vector<const QvBagHERO*> heroes = get_battle_bag().get_units_by_kind(OBJT_HERO);
    std::erase_if(heroes, [&](const QvBagHERO* hero) {
        return !is_among(races, hero->get_unit_race()) || !is_among(get_const_values(CPUB_EXCHANGE2), hero->mColor);
    });
    std::ranges::sort(heroes, {}, [](const QvBagHERO* hero) {
        return std::tuple(is_in_temple(hero->mDbID), -hero->mColor, hero->get_unit_race(), -hero->mHeroLv, hero->mDbID);
    });
    std::vector<int64_t> ids;
    for (const QvBagHERO* hero : heroes) ids.push_back(hero->mDbID);
    return ids;
}
