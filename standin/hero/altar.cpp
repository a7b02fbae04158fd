// The altar: heroes are promoted with others, reset, decomposed, and linked with void heroes.

#include <algorithm>

#include "base/text.h"
#include "protocol/item_get_way.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/territory/land.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/item_sum.h"
#include "tables/unit.h"

namespace {

constexpr size_t kMostDecomposed = 20;

int32_t race_of(const HeroBagRecord& hero) {
    const JXUnitDT* unit = get_unit_data(hero.mHeroId);
    return unit ? unit->mUnitRace : URACE_NONE;
}

const HeroGrade* grade_of(const HeroBagRecord& hero) {
    const JXUnitDT* unit = get_unit_data(hero.mHeroId);
    return unit ? get_grade_of(hero.mColor, unit->mCompType) : nullptr;
}

/// Each is held, named once, and not locked.
bool may_be_given(Account& account, const std::vector<int64_t>& heroes) {
    return std::ranges::all_of(heroes, [&](int64_t id) {
        const HeroBagRecord* hero = find_hero(account, id);
        return hero && hero->mIsLock == 0 && std::ranges::count(heroes, id) == 1;
    });
}

bool is_material_of(Account& account, const HeroBagRecord& hero, const QAUpData& material) {
    const std::array given{&material.mSame, &material.mRace, &material.mAny};
    for (size_t kind = 0; kind < given.size(); ++kind) {
        const HeroGrade::Need need = grade_of(hero)->getNeedHeros()[kind];
        if (std::ssize(*given[kind]) != need.mNeedNum) return false;
        for (const int64_t id : *given[kind]) {
            const HeroBagRecord& one = *find_hero(account, id);
            const std::array fits{one.mHeroId == hero.mHeroId, race_of(one) == race_of(hero),
                                  race_of(one) != URACE_NONE};
            if (&one == &hero || one.mColor != need.mColor || !fits[kind]) return false;
        }
    }
    return true;
}

std::vector<ItemCount> spent_on_levels(Account& account, const std::vector<int64_t>& heroes) {
    std::vector<ItemCount> spent;
    for (const int64_t id : heroes)
        std::ranges::copy(get_LvUp_cost(1, find_hero(account, id)->mHeroLv), std::back_inserter(spent));
    return spent;
}

/// Members are "slot,who,…|".
void leave_formations(Account& account, int64_t hero) {
    for (QvTeamDT& team : account.formations) {
        std::string others;
        for (const std::string_view member : string_split(team.mstrHero, '|')) {
            const auto fields = string_split(member, ',');
            if (fields.size() > 1 && fields[1] != std::to_string(hero)) (others += member) += '|';
        }
        team.mstrHero = others;
    }
}

void leave_temple(StandIn& servers, int64_t hero) {
    for (auto& [place, cell] : servers.account.temple_cells) {
        if (cell.mHeroID != hero) continue;
        cell.mHeroID = 0;
        servers.push(JexHeroInfoChangeAck{1, TempleCells{{cell}}, E_HT_TYPE::REMOVEHERO, 1});
    }
}

void take_standing(StandIn& servers, HeroBagRecord& hero, int32_t level, int32_t grade, const HeroSoulOpt& soul) {
    hero.mHeroLv = level;
    hero.mColor = grade;
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_SOULCONN,
                     HeroSoulLinked{level, grade, soul.mSoulConnID, soul.mOptSoul});
}

/// The void hero falls back to what he is alone.
void part_souls(StandIn& servers, HeroBagRecord& hero, HeroBagRecord& partner) {
    hero.mSoulConnID = partner.mSoulConnID = 0;
    undress(servers, hero, {ETYPE_SPEACIL, ETYPE_ARTIFACT});
    take_standing(servers, hero, 1, HGID_4, {partner.mLogicId, SOUL_OFF});
}

/// A link ends with either of the two.
void leave_link(StandIn& servers, HeroBagRecord& hero) {
    HeroBagRecord* other = find_hero(servers.account, hero.mSoulConnID);
    if (!other) return;
    if (race_of(hero) == URACE_NONE) {
        part_souls(servers, hero, *other);
    } else {
        part_souls(servers, *other, hero);
    }
}

Refusal break_link(StandIn& servers, HeroBagRecord& hero, HeroBagRecord& partner) {
    if (hero.mSoulConnID != partner.mLogicId) return REFUSED;
    if (const Refusal why = take_price(servers, {get_const_price(CHERO_LVUPCOST4)}, GETWAY_HERO_SOUL)) return why;
    part_souls(servers, hero, partner);
    return GRANTED;
}

/// Enough for some promotions by hand and many by one key; a few are locked or have levels.
void give_altar_material(Account& account) {
    struct Spares {
        int32_t unit, grade, count, level = 1, locked = 0;
    };
    constexpr Spares kSpares[] = {
        {10101, 2, 3},     {10102, 2, 3}, {10201, 2, 2}, {10202, 2, 2}, {10301, 2, 3},       {10302, 2, 1, 1, 1},
        {10401, 2, 4},     {10601, 2, 2}, {10103, 3, 4}, {10203, 3, 2}, {10303, 3, 2},       {10402, 3, 2, 12},
        {10101, 4, 2},     {10102, 4, 1}, {10104, 4, 1}, {10201, 4, 1}, {10301, 4, 1, 1, 1}, {10103, 5, 1},
        {10104, 5, 1, 30}, {10105, 5, 1}, {10202, 5, 1}, {10102, 6, 1}, {10203, 6, 1, 1, 1},
    };
    for (const auto& [unit, grade, count, level, locked] : kSpares) {
        for (int32_t i = 0; i < count && get_unit_data(unit); ++i) {
            account.heroes.push_back(
                {.mLogicId = ++account.next_id, .mHeroLv = level, .mColor = grade, .mHeroId = unit, .mIsLock = locked});
        }
    }
    int64_t id = kVoidHero;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        if (unit->mUnitRace != URACE_NONE) continue;
        account.heroes.push_back({.mLogicId = id++, .mHeroLv = 1, .mColor = HGID_4, .mHeroId = unit->mUnitID});
    }
}

}  // namespace

void use_up(StandIn& servers, const std::vector<int64_t>& heroes) {
    for (const int64_t id : heroes) {
        if (HeroBagRecord* used = find_hero(servers.account, id)) {
            leave_link(servers, *used);
            undress(servers, *used);
        }
        leave_formations(servers.account, id);
        leave_temple(servers, id);
        leave_office(servers, id);
        std::erase_if(servers.account.heroes, [id](const HeroBagRecord& one) { return one.mLogicId == id; });
    }
}

Refusal promote(StandIn& servers, int64_t id, const QAUpData& material) {
    Account& account = servers.account;
    const HeroBagRecord* hero = find_hero(account, id);
    if (!hero || race_of(*hero) == URACE_NONE || hero->mColor >= get_unit_data(hero->mHeroId)->mMaxGrade)
        return NOT_REACHED;
    std::vector<int64_t> given;
    for (const auto* kind : {&material.mSame, &material.mRace, &material.mAny})
        given.insert(given.end(), kind->begin(), kind->end());
    if (!may_be_given(account, given) || !is_material_of(account, *hero, material)) return REFUSED;
    const std::vector<ItemCount> returned = sum_up(spent_on_levels(account, given));
    use_up(servers, given);
    const int32_t grade = ++find_hero(account, id)->mColor;
    tell_hero_change(servers, id, HERO_PRO_QAUP, HeroPromoted{grade, material});
    for (const auto& [item, count] : returned)
        change_item(servers, item, static_cast<int32_t>(count), GETWAY_HERO_QAUP);
    did(servers, Deed::HeroPromoted, 1, grade);
    return GRANTED;
}

Refusal reset_hero(StandIn& servers, HeroBagRecord& hero) {
    if (hero.mHeroLv <= 1 || (race_of(hero) == URACE_NONE && hero.mSoulConnID != 0)) return REFUSED;
    const bool free = hero.mHeroLv < get_const_value(CHERO_RESETLV, 1);
    const int64_t price = free ? 0 : static_cast<int64_t>(get_const_value(CHERO_RESETCOST));
    if (const Refusal why = take_price(servers, {{ITM_MY_GEMS, price}}, GETWAY_HERO_RESET)) return why;
    undress(servers, hero);
    const std::vector<ItemCount> returned = get_LvUp_cost(1, std::exchange(hero.mHeroLv, 1));
    tell_hero_change(servers, hero.mLogicId, HERO_OPT_RESET, HeroReset{1});
    give(servers, returned, GETWAY_HERO_RESET);
    did(servers, Deed::HeroReset);
    return GRANTED;
}

Refusal decompose(StandIn& servers, const std::vector<int64_t>& heroes) {
    Account& account = servers.account;
    if (heroes.empty() || heroes.size() > kMostDecomposed || !may_be_given(account, heroes)) return REFUSED;
    std::vector<ItemCount> returned = spent_on_levels(account, heroes);
    const std::array items{get_const_value(CHERO_DCOMGOT), get_const_value2(CHERO_DCOMGOT)};
    for (const int64_t id : heroes) {
        const HeroGrade* grade = grade_of(*find_hero(account, id));
        if (!grade || grade->mDecompNum.empty()) return REFUSED;
        for (size_t i = 0; i < std::min(items.size(), grade->mDecompNum.size()); ++i) {
            returned.push_back({static_cast<int32_t>(items[i]), grade->mDecompNum[i]});
        }
    }
    use_up(servers, heroes);
    tell_hero_change(servers, 0, HERO_OPT_DECOM, HeroListOpt{heroes});
    give(servers, returned, GETWAY_HERO_DECOMPOS);
    did(servers, Deed::HeroDecomposed, std::ssize(heroes));
    return GRANTED;
}

Refusal link_souls(StandIn& servers, HeroBagRecord& hero, const HeroSoulOpt& soul) {
    HeroBagRecord* partner = find_hero(servers.account, soul.mSoulConnID);
    if (!partner || race_of(hero) != URACE_NONE || race_of(*partner) == URACE_NONE) return REFUSED;
    if (soul.mOptSoul != SOUL_ON) return break_link(servers, hero, *partner);
    if (hero.mSoulConnID != 0 || partner->mSoulConnID != 0 || partner->mColor < HGID_4) return NOT_REACHED;
    hero.mSoulConnID = partner->mLogicId;
    partner->mSoulConnID = hero.mLogicId;
    take_standing(servers, hero, partner->mHeroLv, partner->mColor, soul);
    return GRANTED;
}

Refusal turn_soul_key(StandIn& servers, HeroBagRecord& hero, SoulOpt option) {
    const bool on = option == SOUL_ON;
    if (race_of(hero) != URACE_NONE || on == (hero.mSoulConnKey == 1) || (on && hero.mSoulConnID == 0))
        return NOT_REACHED;
    const ItemCount price = on ? ItemCount{SOUL_KEY_ID, 1} : get_const_price(CHERO_LVUPCOST5);
    if (const Refusal why = take_price(servers, {price}, GETWAY_HERO_SOUL)) return why;
    hero.mSoulConnKey = on;
    tell_hero_change(servers, hero.mLogicId, HERO_PRO_SOULKEY, HeroSoulKeyOpt{option});
    return GRANTED;
}

void follow_partners(StandIn& servers) {
    for (HeroBagRecord& hero : servers.account.heroes) {
        const bool follows = hero.mSoulConnID != 0 && race_of(hero) == URACE_NONE;
        const HeroBagRecord* partner = follows ? find_hero(servers.account, hero.mSoulConnID) : nullptr;
        if (!partner || (partner->mHeroLv == hero.mHeroLv && partner->mColor == hero.mColor)) continue;
        take_standing(servers, hero, partner->mHeroLv, partner->mColor, {partner->mLogicId, SOUL_ON});
    }
}

void answer_altar(StandIn& servers) {
    servers.for_veteran([&] { give_altar_material(servers.account); });
}
