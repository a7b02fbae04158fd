#include "bag/contents.h"

#include <algorithm>

#include "common/popups/item_card.h"
#include "common/popups/multiple_gift.h"
#include "player/battle_bag.h"
#include "tables/artifact.h"
#include "tables/item.h"
#include "tables/item_sum.h"
#include "tables/trinket.h"

namespace {

constexpr int32_t kMultipleGift = 90;  // an item's position

struct Stack {
    const JXItemCsv* row;
    int64_t count;
};

template <class Held>
void insert_stacks(std::vector<Stack>& stacks, const std::map<int32_t, Held>& held) {
    for (const auto& [id, item] : held) {
        const JXItemCsv* row = item.mCount > 0 ? item.get_item_cfg() : nullptr;
        if (row && !(row->is_item_kind(IKND_ANY) && row->mItemPos == 0)) stacks.push_back({row, item.mCount});
    }
}

template <class Key>
void append_stacks(std::vector<ItemDT>& things, std::vector<Stack> stacks, Key key) {
    std::ranges::stable_sort(stacks, {}, [key](const Stack& stack) { return key(*stack.row); });
    things.reserve(things.size() + stacks.size());
    for (const auto& [row, count] : stacks) {
        things.push_back({.mCfgID = row->mItemID, .mCount = count, .mKind = POL_ITEM, .mDbID = row->mItemID});
    }
}

/// The finest first.
std::vector<ItemDT> free_artifacts() {
    std::vector<const QvBagArtifact*> artifacts = get_battle_bag().get_artifact_by_hero();
    std::ranges::stable_sort(artifacts, {}, [](const QvBagArtifact* one) {
        return std::tuple(-one->get_quality(), one->mCfgID, -one->mArtiLv);
    });
    std::vector<ItemDT> things;
    for (const QvBagArtifact* artifact : artifacts) things.push_back(artifact->shown());
    return things;
}

std::vector<ItemDT> insert_bag_dmds() {
    std::vector<const QvBagDmD*> gems = get_battle_bag().get_dmd_ary_all();
    std::ranges::stable_sort(gems, std::greater{}, &QvBagDmD::get_sort_bag);
    std::vector<ItemDT> things;
    for (const QvBagDmD* gem : gems) {
        things.push_back(gem->shown());
        things.back().mCount = gem->show_dmd_num() ? std::optional(gem->mCount) : std::nullopt;
    }
    return things;
}

std::optional<ItmTipViewType> card_for(const JXItemCsv& item) {
    switch (item.mItemKind) {
        case IKND_FUNC:
            if (item.is_usefunc_item() || item.is_selectfunc_item()) return VTYPE_USE;
            return item.is_Frag() ? VTYPE_COM : VTYPE_COMMON;
        case IKND_ANY:
        case IKND_EQP: return VTYPE_COMMON;
        case IKND_SUB: return VTYPE_FENJIE;
        default: return {};
    }
}

void show_stack_details(const QvBagITEM* stack) {
    const JXItemCsv* row = stack ? stack->get_item_cfg() : nullptr;
    if (!row) return;
    const bool plain = row->is_item_kind(IKND_ANY) || row->is_item_kind(IKND_FUNC);
    if (plain && row->mItemPos == kMultipleGift) return openItemMulGiftView(row->mItemID);
    if (const auto view = card_for(*row)) openItemDetailsView({.thing = stack->shown(), .view = *view});
}

}  // namespace

std::vector<ItemDT> get_bag_things(BagTab tab) {
    if (tab == BAG_ID_DMD) return insert_bag_dmds();
    std::vector<Stack> stacks;
    if (tab != BAG_ID_EQP) insert_stacks(stacks, get_battle_bag().mItems);
    if (tab != BAG_ID_ITM) insert_stacks(stacks, get_battle_bag().mEquip);
    const std::vector<ItemDT> artifacts = free_artifacts();
    std::vector<ItemDT> things;
    if (tab == BAG_ID_EQP) things.assign(artifacts.rbegin(), artifacts.rend());
    append_stacks(things, std::move(stacks), [](const JXItemCsv& row) { return row.mItemIdx; });
    if (tab == BAG_ID_ALL) things.insert(things.end(), artifacts.begin(), artifacts.end());
    return things;
}

std::vector<ItemDT> get_bag_relics() {
    std::vector<ItemDT> things;
    for (const auto& [id, relic] : get_battle_bag().mRelics) things.push_back(relic.shown());
    return things;
}

std::vector<ItemDT> get_bag_accessories() {
    std::vector<Stack> stacks;
    for (const QvBagEQUIP* piece : get_battle_bag().get_equip_by_itemKind(IKND_SUB))
        stacks.push_back({piece->get_item_cfg(), piece->mCount});
    std::vector<ItemDT> things;
    append_stacks(things, std::move(stacks),
                  [](const JXItemCsv& row) { return std::pair(row.mItemPos, row.mItemStar); });
    return things;
}

void show_bag_item_details(const ItemDT& thing) {
    const BatOBJBag& bag = get_battle_bag();
    if (thing.mKind == POL_DMDS) {
        const QvBagDmD* gem = bag.find_dmd(thing.mDbID);
        if (gem) openItemDetailsView({.thing = gem->shown(), .view = VTYPE_QIANGHUA, .slot = EP_DMDEQUIP});
    } else if (thing.mKind == POL_ARTI) {
        const QvBagArtifact* artifact = bag.get_equip_artifact(thing.mDbID);
        if (artifact) openItemDetailsView({.thing = artifact->shown(), .view = VTYPE_QIANGHUA, .slot = EP_ARTIFACT});
    } else if (thing.mKind == POL_RELI) {
        if (bag.get_bag_relic(thing.mCfgID) > 0) openItemDetailsView({.thing = thing, .view = VTYPE_FENJIE});
    } else {
        const QvBagITEM* item = bag.get_bag_item(thing.mCfgID);
        show_stack_details(item ? item : bag.get_bag_equip(thing.mCfgID));
    }
}

std::vector<ItemCount> get_accessory_yield(const std::map<int32_t, int64_t>& accessories) {
    std::vector<ItemCount> yield;
    for (const auto& [accessory, count] : accessories) {
        const JXItemCsv* row = get_item_of(accessory);
        const TrinketCsv* trinket = row ? get_trinket_data(row->mItemLv) : nullptr;
        if (!trinket) continue;
        for (const auto& [item, each] : trinket->getDpItems()) yield.push_back({item, each * count});
    }
    return sum_up(yield);
}
