#include "hero/altar/model.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_level.h"
#include "tables/item_sum.h"
#include "tables/unit.h"

namespace {

using Heroes = std::vector<const QvBagHERO*>;

/// The ids of those that belong, by their keys. Heroes that are alike keep the order of their ids.
template <class Belongs, class Key>
HeroIds listed(const Heroes& heroes, Belongs belongs, Key key) {
    std::vector<std::pair<decltype(key(*heroes[0])), int64_t>> keyed;
    for (const QvBagHERO* hero : heroes) {
        if (belongs(*hero)) keyed.emplace_back(key(*hero), hero->mDbID);
    }
    std::ranges::sort(keyed);
    HeroIds ids;
    for (const auto& entry : keyed) ids.push_back(entry.second);
    return ids;
}

Heroes held_of(const HeroIds& ids) {
    Heroes heroes;
    for (const int64_t id : ids) {
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(id)) heroes.push_back(hero);
    }
    return heroes;
}

/// What heroes must have in common to be material of a kind for each other.
int32_t likeness(AConfig::Kind kind, const QvBagHERO& hero) {
    return kind == AConfig::SAME_TYPE ? hero.mCfgID : kind == AConfig::SAME_RACE ? hero.get_unit_race() : 0;
}

struct KnownAltar {
    std::optional<AltarModel> model;
};

}  // namespace

bool is_void_hero(const QvBagHERO& hero) { return hero.get_unit_race() == LINK_RACE; }

bool is_common_hero(const QvBagHERO& hero) {
    return hero.mColor <= HGID_4 && !is_void_hero(hero) && !hero.get_hero_cfg()->is_legend_hero();
}

bool is_unlocked_hero(int64_t hero) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    return held && held->IsHeroUnlock();
}

HeroGrade::Need getUpColorNeeds(const QvBagHERO& hero, AConfig::Kind kind) {
    const HeroGrade* grade = hero.get_hero_grade_cfg();
    const HeroGrade::Need need = grade ? grade->getNeedHeros()[static_cast<size_t>(kind) - 1] : HeroGrade::Need{};
    return need.mColor > 0 && need.mNeedNum > 0 ? need : HeroGrade::Need{};
}

HeroIds pick_material(const HeroIds& candidates, int32_t count, const std::function<bool(int64_t)>& usable) {
    HeroIds picked;
    for (const int64_t id : candidates) {
        if (std::ssize(picked) >= count) break;
        if (usable(id)) picked.push_back(id);
    }
    return picked;
}

HeroIds Promotion::all() const {
    HeroIds ids;
    for (const HeroIds& kind : material) ids.insert(ids.end(), kind.begin(), kind.end());
    return ids;
}

bool Promotion::holds() const {
    const QvBagHERO* rising = get_battle_bag().get_bag_hero(hero);
    if (!rising || is_void_hero(*rising) || !has_next_grade(*rising)) return false;
    std::set<int64_t> taken{hero};
    for (const AConfig::Kind kind : AConfig::kKinds) {
        const HeroGrade::Need need = getUpColorNeeds(*rising, kind);
        if (std::ssize(of(kind)) != need.mNeedNum) return false;
        for (const int64_t id : of(kind)) {
            if (!is_unlocked_hero(id) || !taken.insert(id).second) return false;
            const QvBagHERO& given = *get_battle_bag().get_bag_hero(id);
            if (given.mColor != need.mColor || likeness(kind, given) != likeness(kind, *rising)) return false;
        }
    }
    return true;
}

// The model -----------------------------------------------------------------------------------------------------------

AltarModel::AltarModel() {
    Heroes heroes;
    for (const QvBagHERO* hero : get_battle_bag().get_units_by_kind(OBJT_HERO)) {
        if (hero->get_hero_grade_cfg()) heroes.push_back(hero);
    }
    add_to_pools(heroes);
    for (const QvBagHERO* hero : heroes) {
        if (find_material(*hero, [](int64_t) { return true; })) promotable_.insert(hero->mDbID);
    }
    add_to_lists(heroes);
}

bool AltarModel::has_spare_material(int64_t hero) const {
    const QvBagHERO* rising = get_battle_bag().get_bag_hero(hero);
    return rising && spare_.suffices_for(*rising);
}

void AltarModel::add_to_pools(Heroes heroes) {
    std::erase_if(heroes, [](const QvBagHERO* hero) { return is_void_hero(*hero); });
    std::ranges::sort(heroes, {}, [](const QvBagHERO* hero) {
        return std::tuple(hero->mCfgID, hero->mHeroUseLv, hero->mBatTag, hero->mDbID);
    });
    for (const QvBagHERO* hero : heroes) {
        for (const AConfig::Kind kind : AConfig::kKinds)
            pools_[{kind, likeness(kind, *hero), hero->mColor}].push_back(hero->mDbID);
    }
}

void AltarModel::add_to_lists(const Heroes& heroes) {
    using Hero = const QvBagHERO&;
    lists_[AConfig::HeroUp - 1] = listed(
        heroes, [](Hero hero) { return is_void_hero(hero) || has_next_grade(hero); },
        [this](Hero hero) {
            return std::tuple(!can_promote(hero.mDbID), -hero.mColor, hero.get_unit_race(), hero.mCfgID,
                              -hero.mHeroUseLv, -hero.mGotTime);
        });
    lists_[AConfig::HeroReset - 1] = listed(
        heroes, [](Hero hero) { return hero.mHeroLv > 1 && !(is_void_hero(hero) && hero.mSoulConnID > 0); },
        [](Hero hero) {
            return std::tuple(hero.mColor, hero.mHeroLv, hero.get_unit_race(), hero.mCfgID, hero.mGotTime);
        });
    lists_[AConfig::HeroDecom - 1] = listed(
        heroes, [](Hero hero) { return hero.get_hero_grade_cfg() && !hero.get_hero_grade_cfg()->mDecompNum.empty(); },
        [](Hero hero) {
            return std::tuple(hero.mColor, hero.mHeroUseLv, hero.get_unit_race(), hero.mCfgID, hero.mGotTime);
        });
}

const HeroIds& AltarModel::pool_for(AConfig::Kind kind, const QvBagHERO& hero) const {
    static const HeroIds none;
    const auto found = pools_.find({kind, likeness(kind, hero), getUpColorNeeds(hero, kind).mColor});
    return found == pools_.end() ? none : found->second;
}

/// The kinds go from the narrowest to the widest, so what an earlier one takes is never missed by another choice.
std::optional<Promotion> AltarModel::find_material(const QvBagHERO& hero, const Usable& usable) const {
    if (is_void_hero(hero) || !has_next_grade(hero)) return {};
    Promotion promotion{hero.mDbID};
    for (const AConfig::Kind kind : AConfig::kKinds) {
        const int32_t count = getUpColorNeeds(hero, kind).mNeedNum;
        const HeroIds taken = promotion.all();
        promotion.of(kind) = pick_material(pool_for(kind, hero), count, [&](int64_t id) {
            return id != hero.mDbID && std::ranges::count(taken, id) == 0 && usable(id);
        });
        if (std::ssize(promotion.of(kind)) < count) return {};
    }
    return promotion;
}

HeroIds AltarModel::getHeroNeedsByType(AConfig::Kind kind, const QvBagHERO& hero) const {
    std::set<int64_t> ids;
    for (const AConfig::Kind one : AConfig::kKinds) {
        if (kind == one || kind == AConfig::ALL_NEEDS)
            ids.insert(pool_for(one, hero).begin(), pool_for(one, hero).end());
    }
    return listed(
        held_of({ids.begin(), ids.end()}), [&](const QvBagHERO& other) { return other.mDbID != hero.mDbID; },
        [](const QvBagHERO& other) { return std::pair(other.mBatTag, other.mHeroUseLv); });
}

std::vector<Promotion> AltarModel::getBatchHeroUpData(int32_t grade) const {
    grade = std::min(grade, HGID_3);
    const HeroIds rising = listed(
        held_of(getListByTag(AConfig::HeroUp)),
        [&](const QvBagHERO& hero) { return hero.mColor == grade && can_promote(hero.mDbID) && hero.IsHeroUnlock(); },
        [](const QvBagHERO& hero) { return std::pair(-hero.mBatTag, -hero.mHeroUseLv); });
    std::vector<Promotion> plan;
    std::set<int64_t> used;
    for (const QvBagHERO* hero : held_of(rising)) {
        const auto usable = [&](int64_t id) {
            const QvBagHERO& given = *get_battle_bag().get_bag_hero(id);
            return !used.contains(id) && is_spare_hero(id) && (given.mCfgID == hero->mCfgID || is_common_hero(given));
        };
        const auto promotion = used.contains(hero->mDbID) ? std::nullopt : find_material(*hero, usable);
        if (!promotion) continue;
        used.insert(hero->mDbID);
        for (const int64_t id : promotion->all()) used.insert(id);
        plan.push_back(*promotion);
    }
    return plan;
}

/// Everyone who stays keeps what he would take, and others don't count on it. Those who may go are often many of a kind
/// who could all rise by each other: of them as many stay as one takes.
HeroIds AltarModel::decomposed_lightly() const {
    std::set<int64_t> spare, wanted;
    HeroIds plain;
    for (const int64_t id : getListByTag(AConfig::HeroDecom)) {
        if (!is_spare_hero(id)) continue;
        spare.insert(id);
        if (is_common_hero(*get_battle_bag().get_bag_hero(id))) plain.push_back(id);
    }
    for (const QvBagHERO* hero : held_of(getListByTag(AConfig::HeroUp))) {
        std::optional<Promotion> promotion;
        if (std::ranges::count(plain, hero->mDbID) == 0)
            promotion = find_material(*hero, [&](int64_t id) { return spare.contains(id) && !wanted.contains(id); });
        if (!promotion) promotion = find_material(*hero, [&](int64_t id) { return spare.contains(id); });
        if (!promotion) continue;
        for (const int64_t id : promotion->all()) wanted.insert(id);
    }
    std::erase_if(plain, [&](int64_t id) { return wanted.contains(id); });
    return plain;
}

const AltarModel& altar_model() {
    auto& model = session().get<KnownAltar>().model;
    return model ? *model : model.emplace();
}

void forget_altar_model() { session().get<KnownAltar>().model.reset(); }

// Partners and returns ------------------------------------------------------------------------------------------------

HeroIds getCanConnData(int64_t hero) {
    const QvBagHERO* seeking = get_battle_bag().get_bag_hero(hero);
    HeroIds partners;
    if (!seeking) return partners;
    for (const QvBagHERO* other : get_battle_bag().get_units_by_kind(OBJT_HERO)) {
        const bool free = other->mSoulConnID <= 0 && other->mColor >= AConfig::CONN_HERO_COLOR;
        if (free && other->get_unit_race() != seeking->get_unit_race()) partners.push_back(other->mDbID);
    }
    return partners;
}

std::vector<ItemCount> getLvUpCostAllItem(int32_t level) {
    std::vector<ItemCount> items;
    const HeroLvUp* row = get_lvCost_cfg(level);
    if (!row) return items;
    for (const auto& [item, cost] : row->getHeroCost()) {
        if (cost.cntCost > 0) items.push_back({item, cost.cntCost});
    }
    return items;
}

std::vector<ItemCount> getDecomItems(const HeroIds& heroes) {
    const std::array gives{get_const_whole(CHERO_DCOMGOT), static_cast<int32_t>(get_const_value2(CHERO_DCOMGOT))};
    std::vector<ItemCount> items;
    for (const QvBagHERO* hero : held_of(heroes)) {
        const HeroGrade* grade = hero->get_hero_grade_cfg();
        if (!grade || grade->mDecompNum.empty()) continue;
        std::ranges::copy(getLvUpCostAllItem(hero->mHeroLv), std::back_inserter(items));
        for (size_t i = 0; i < std::min(gives.size(), grade->mDecompNum.size()); ++i) {
            items.push_back({gives[i], grade->mDecompNum[i]});
        }
    }
    return sum_up(items);
}

int64_t get_reset_price(const QvBagHERO& hero) {
    return hero.mHeroLv >= get_const_value(CHERO_RESETLV, 1) ? static_cast<int64_t>(get_const_value(CHERO_RESETCOST))
                                                             : 0;
}

ItemCount get_parting_price() { return get_const_price(CHERO_LVUPCOST4); }
