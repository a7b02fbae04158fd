#include "hero/gear/rules.h"

#include <algorithm>

#include "player/battle_bag.h"
#include "player/spare_gear.h"
#include "tables/reloadable.h"

std::optional<ItemDT> get_worn_thing(const QvBagHERO& hero, int32_t slot) {
    const auto worn = hero.get_hero_equip(slot);
    if (!worn || worn->mCfgID <= 0) return {};
    ItemDT thing{.mCfgID = worn->mCfgID, .mKind = POL_ITEM, .mDbID = worn->mDbID};
    if (slot == EP_ARTIFACT) {
        thing.mKind = POL_ARTI;
        thing.mArtiLv = worn->mArtiLv;
    } else if (slot == EP_DMDEQUIP) {
        thing.mKind = POL_DMDS;
        thing.mDmDLv = std::max(worn->mDmDLv, 1);
        thing.mGrade = std::max(worn->mGrade, 1);
    }
    return thing;
}

std::vector<QvBagEQUIP> GetFitedPosEquip(int32_t slot, int64_t hero, size_t most) {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    std::vector<QvBagEQUIP> pieces = get_battle_bag().get_equip_by_hero(slot, hero, false);
    std::ranges::stable_sort(pieces,
                             [&](const auto& a, const auto& b) { return sort_equip_for_use(a, b, unit->mCfgID); });
    std::ranges::stable_partition(pieces, [&](const QvBagEQUIP& piece) { return piece.can_equip_to(hero); });
    if (pieces.size() > most) pieces.erase(pieces.begin() + static_cast<ptrdiff_t>(most), pieces.end());
    return pieces;
}

namespace {

bool has_free_slot(const QvBagHERO& hero, int32_t slot) {
    return hero.get_equip_state(slot) && hero.mEquip[static_cast<size_t>(slot) - 1].mCfgID == 0;
}

}  // namespace

AutoEquip getAutoEquipDataByHeroId(int64_t hero) {
    const BatOBJBag& bag = get_battle_bag();
    AutoEquip choice;
    const QvBagHERO* unit = bag.get_bag_hero(hero);
    if (!unit) return choice;
    const auto strongest_for = [unit](int32_t slot, auto pieces, auto fits) -> int64_t {
        if (!has_free_slot(*unit, slot)) return 0;
        std::erase_if(pieces, std::not_fn(fits));
        const auto power = [unit](const auto* piece) { return piece->get_my_power(unit); };
        const auto best = std::ranges::max_element(pieces, {}, power);
        return best == pieces.end() ? 0 : (*best)->mDbID;
    };
    choice.artifact = strongest_for(EP_ARTIFACT, bag.get_artifact_by_hero(),
                                    [hero](const QvBagArtifact* piece) { return piece->can_equip_to(hero); });
    choice.gem = strongest_for(EP_DMDEQUIP, bag.get_dmd_ary_all(), [unit](const QvBagDmD* gem) {
        return !gem->is_dmd_equiped() && gem->can_equip_to(unit);
    });
    for (int32_t slot = 1; slot <= EP_JEWELTY; ++slot) {
        if (!unit->get_equip_state(slot)) continue;
        const auto best = bag.getEquipFitedPos(slot, hero);
        if (!best || !best->betters(*unit)) continue;
        auto& pieces = bag.get_equiped_id(hero, slot) == 0 ? choice.put_on : choice.replace;
        pieces.push_back({slot, best->mCfgID});
    }
    return choice;
}

int32_t get_level_for_better(int64_t hero) {
    const QvBagHERO* unit = get_battle_bag().get_bag_hero(hero);
    int32_t first = 0;
    for (int32_t slot = 1; unit && slot <= EP_JEWELTY; ++slot) {
        if (!unit->get_equip_state(slot)) continue;
        for (const QvBagEQUIP& piece : get_battle_bag().get_equip_by_hero(slot, hero, true)) {
            const WearLimit& limit = piece.get_item_cfg()->mLmts;
            const bool waits = limit.level > unit->mHeroUseLv && limit.grade <= unit->mColor;
            if (waits && (first == 0 || limit.level < first) && piece.betters(*unit)) first = limit.level;
        }
    }
    return first;
}

std::vector<ItemDT> getStrengthenMaterial() {
    const BatOBJBag& bag = get_battle_bag();
    std::vector<const QvBagEQUIP*> pieces = bag.get_equip_by_itemKind(IKND_EQP);
    std::ranges::stable_sort(pieces, {}, [](const QvBagEQUIP* piece) {
        return std::pair(piece->get_item_cfg()->mItemColor, piece->get_item_cfg()->mItemStar);
    });
    std::vector<ItemDT> material;
    for (const QvBagITEM* coin : bag.get_equip_coin()) material.push_back(coin->shown());
    for (const QvBagEQUIP* piece : pieces) material.push_back(piece->shown());
    return material;
}

std::vector<ItemDT> get_spare_material() {
    std::vector<ItemDT> material = getStrengthenMaterial();
    const std::map<int32_t, int64_t> wanted = gear_for_the_team();
    for (ItemDT& stack : material) stack.mCount = stack.mCount.value_or(0) - entry_or_empty(wanted, stack.mCfgID);
    return material;
}

namespace {

int64_t points_of(int32_t item) {
    const JXItemCsv* row = get_item_of(item);
    return row ? row->mItemHeight[0] : 0;
}

}  // namespace

StarClimb::StarClimb(int32_t piece, const Material& material) : from(get_item_of(piece)), to(from) {
    if (!from) return;
    for (const auto& [item, count] : material) points += count * points_of(item);
    const auto ladder = QvBagEQUIP(0, piece).get_same_itemType_cfg();
    int64_t completed = 0;
    while (!isMax() && points >= to->mItemHeight[1] && ladder.contains(to->mItemStar + 1)) {
        completed = to->mItemHeight[1];
        points -= completed;
        gold += to->mUpCost;
        to = ladder.at(to->mItemStar + 1);
    }
    needed = to->mItemHeight[1];
    missing_ = needed - points;
    if (!gains()) return;
    lost = points;
    if (lost == 0) points = needed = completed;
}

StarClimb::Material StarClimb::filled(Material material, const std::vector<ItemDT>& stock) const {
    int64_t missing = missing_;
    const ItemDT* last = nullptr;  // the least that is worth more than what is missing then
    for (const ItemDT& stack : stock) {
        const int64_t each = points_of(stack.mCfgID);
        const auto chosen = material.find(stack.mCfgID);
        const int64_t left = stack.mCount.value_or(0) - (chosen == material.end() ? 0 : chosen->second);
        if (each <= 0 || left <= 0) continue;
        const int64_t more = std::min(left, missing / each);
        if (more > 0) material[stack.mCfgID] += more;
        missing -= more * each;
        if (more < left && (!last || each < points_of(last->mCfgID))) last = &stack;
    }
    if (missing > 0 && last) ++material[last->mCfgID];
    return material;
}

std::vector<ItemCount> get_relic_material(int32_t relic) {
    std::vector<ItemCount> material;
    const RelicCsv* row = get_relic_of(relic);
    if (!row) return material;
    for (const auto& [part, count] : row->getComposeItems()) {
        const int64_t taken = part == ARTIFACT_SP ? get_relic_comState(relic).fragments
                                                  : std::min(count, get_battle_bag().get_bag_relic(part));
        if (taken > 0) material.push_back({part, taken});
    }
    return material;
}

RelicOffer get_relic_slot_state(const QvBagArtifact& artifact, size_t place, bool composing) {
    const QvBagArtifact::Slot& slot = artifact.mRelics[place];
    if (slot.state == RSTATE_EQUIPED) return {RSTATE_EQUIPED};
    const RelicOffer offer = get_relic_state(slot.mCfgID, slot.mCount);
    return composing && offer.state == RSTATE_EQUIP ? RelicOffer{RSTATE_EQUIPED} : offer;
}

const QvBagDmD* find_real_dmd(int64_t gem) {
    const QvBagDmD* own = get_battle_bag().find_dmd(gem);
    return own && own->is_real() ? own : nullptr;
}

int32_t get_payable_gem_level(int32_t level) {
    int32_t highest = level;
    while (!gem_step(highest).at_top && UpgradeStep{.costs = get_dmd_levels_cost(level, highest + 1)}.ready())
        ++highest;
    return highest;
}

std::vector<SpareGem> get_spare_gems() {
    std::vector<SpareGem> spare;
    for (const QvBagDmD* gem : get_battle_bag().get_dmd_ary_all()) {
        if (!gem->is_dmd_equiped() && gem->mDmDLv == 1)
            spare.push_back({gem->mDbID, gem->mCfgID, gem->mGrade, gem->mCount});
    }
    return spare;
}

bool can_merge_gems() {
    const std::vector<SpareGem> spare = get_spare_gems();
    return std::ranges::any_of(spare, [&](const SpareGem& gem) { return can_raise_grade(choose_gems(gem, spare)); });
}

GemChances find_gem_chances() {
    GemChances chances{.left = get_spare_gems()};
    const auto worth = [](const SpareGem& gem) { return std::pair(gem.grade, gem.gem); };
    std::ranges::stable_sort(chances.left, std::greater{}, worth);
    for (const QvBagHERO* hero : get_battle_bag().heroes_on_wall()) {
        if (!has_free_slot(*hero, EP_DMDEQUIP)) continue;
        const auto best = std::ranges::find_if(
            chances.left, [&](const SpareGem& gem) { return get_battle_bag().find_dmd(gem.id)->can_equip_to(hero); });
        if (best == chances.left.end()) continue;
        chances.wearers.insert(hero->mDbID);
        chances.left.erase(best);
    }
    std::ranges::sort(chances.left, {}, &SpareGem::id);
    return chances;
}

bool fits_wearer(const QvBagDmD& gem) { return !gem.is_dmd_equiped() || gem.can_equip_to(gem.get_my_baghero()); }

bool GemChances::can_raise_grade(const QvBagDmD& gem) const {
    if (!gem.can_up_grade()) return false;
    QvBagDmD next = gem;
    ++next.mGrade;
    return fits_wearer(next) && ::can_raise_grade(choose_gems({gem.mDbID, gem.mCfgID, gem.mGrade}, left));
}

bool GemChances::can_better_gem_of(int64_t hero) const {
    const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero);
    const QvBagDmD* gem = wearer ? find_real_dmd(wearer->mEquip[EP_DMDEQUIP - 1].mDbID) : nullptr;
    return gem ? gem_step(gem->mDmDLv).ready() || can_raise_grade(*gem) : wearers.contains(hero);
}

namespace {

/// Asks the piece or the artifact that he wears in an open slot.
template <class Question>
bool ask_worn(int64_t hero, int32_t slot, Question question) {
    const BatOBJBag& bag = get_battle_bag();
    const QvBagHERO* wearer = bag.get_bag_hero(hero);
    if (!wearer || !wearer->get_equip_state(slot)) return false;
    const UnitEquipSlot& worn = wearer->mEquip[static_cast<size_t>(slot) - 1];
    if (worn.mCfgID == 0) return false;
    if (slot != EP_ARTIFACT) return question(QvBagEQUIP(0, worn.mCfgID));
    const QvBagArtifact* artifact = bag.get_equip_artifact(worn.mDbID);
    return artifact && question(*artifact);
}

}  // namespace

bool can_strengthen_worn(int64_t hero, int32_t slot) {
    return ask_worn(hero, slot, [](const auto& worn) { return worn.isCanStrength(); });
}

bool can_replace_worn(int64_t hero, int32_t slot) {
    return ask_worn(hero, slot, [hero]<class Worn>(const Worn& worn) {
        if constexpr (std::is_same_v<Worn, QvBagArtifact>) {
            return worn.can_equip_to(hero) && worn.isCanReplace();
        } else {
            return worn.can_equip_to(hero) && worn.isCanReplace(hero);
        }
    });
}
