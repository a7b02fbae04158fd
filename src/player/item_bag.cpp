#include "player/item_bag.h"

#include <algorithm>
#include <set>

#include "base/log.h"
#include "player/after_replies.h"
#include "player/bag_update.h"
#include "player/events.h"
#include "tables/bag/ids.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/special_items.h"
#include "tables/tavern/ids.h"
#include "tables/temple/ids.h"
#include "tables/territory/ids.h"

// From the server

namespace {

template <class Thing>
Thing& held(std::map<int32_t, Thing>& bag, int32_t item) {
    return bag.try_emplace(item, item, item).first->second;
}

}  // namespace

void ItemBag::loadServiceData(const JxGetBagMsgAck& page) {
    listed_items_.page();
    for (const JxGetBagItem& entry : page.mItemList) {
        const JXItemCsv* row = get_item_of(entry.mItemId);
        if (!row) {
            log_line("OBJBag", {{"cfgid", entry.mItemId}}, "cfgItem is nil");
            continue;
        }
        if (!listed_items_.take(entry.mItemId)) continue;
        QvBagITEM& item = row->is_equip_item() ? held(mEquip, entry.mItemId) : held(mItems, entry.mItemId);
        item.mCount = std::max<int64_t>(entry.mComposNum, 0);
        item.mGetTime = entry.mGetTime;
    }
    if (!page.isLast()) return;
    std::erase_if(mItems, [this](const auto& entry) { return !listed_items_.has(entry.first); });
    std::erase_if(mEquip, [this](const auto& entry) { return !listed_items_.has(entry.first); });
    listed_items_.begin();
    events().raise(EXP_UPDATE);
    for (const int32_t system : {int32_t{SID_ITEM_BAG}, int32_t{RID_BUILD_309005}, int32_t{RID_TRAIN_306006},
                                 int32_t{RID_TRAIN_306009}, int32_t{RID_TRAIN_306005}, int32_t{RID_BUILD_309011}}) {
        init_red_dots(system);
    }
    events().raise(CURRENCY_UPDATE);
    events().raise(MULITEM_UPDATE);
    events().raise(BAG_UPDATE);
    events().raise(RED_EQUIP_UPDATE);
}

struct ItemBag::Touched {
    std::set<int32_t> ids;
    bool equipment = false;
    bool functional = false;

    bool any(int32_t first, int32_t last) const {
        const auto found = ids.lower_bound(first);
        return found != ids.end() && *found <= last;
    }
    bool any(std::initializer_list<int32_t> wanted) const {
        return std::ranges::any_of(wanted, [this](int32_t id) { return ids.contains(id); });
    }

    void update_red_dots() const;
};

void ItemBag::Touched::update_red_dots() const {
    if (functional) update_red_dot(RID_BAG_10103);
    if (any({ITM_MY_GOLD, 102005})) update_red_dot(RID_BUILD_309005);
    if (any(104001, 104011)) update_red_dot(RID_BUILD_309008);
    if (any({ITM_MY_GOLD, 102003})) update_red_dot(RID_TRAIN_306005);
    if (any({102021, 102030, 102040, 102050, 102060, 102070, 102080, 102090})) init_red_dots(RID_TRAIN_306006);
    if (any(107000, 107010)) update_red_dot(RID_TRAIN_306009);
    if (any({LOW_R_ITEM, HIGH_R_ITEM, FRI_R_ITEM})) update_red_dot(RID_PUB_301011);
    if (any({SUMMON_ITEM})) update_red_dot(RID_PUB_301020);
    if (any({get_const_whole(CPUB_WISHCOST)})) update_red_dot(RID_PUB_301030);
    if (any({102015})) update_red_dot(RID_MINE_305003);
    if (any({112001})) update_red_dot(RID_YLSD_304004);
    if (any(109001, 109005)) update_red_dot(RID_BUILD_309011);
    if (equipment || any({EQUIP_COIN_1, EQUIP_COIN_2, EQUIP_COIN_3})) events().raise(RED_EQUIP_UPDATE);
}

void ItemBag::set_count(const BagUpdateItem& change, Touched& touched) {
    touched.ids.insert(change.mItemId);
    const JXItemCsv* row = get_item_of(change.mItemId);
    if (!row) return;
    listed_items_.change(change.mItemId);
    if (row->is_equip_item()) {
        held(mEquip, change.mItemId).mCount = change.mItemNum;
        if (change.mItemNum == 0) mEquip.erase(change.mItemId);
        touched.equipment = true;
        return;
    }
    held(mItems, change.mItemId).mCount = change.mItemNum;
    if (change.mItemNum == 0) mItems.erase(change.mItemId);
    if (row->is_item_kind(IKND_FUNC)) touched.functional = true;
}

void ItemBag::updateBagInfo(const JxUpdateBagInfoMsgAck& change) {
    Touched touched;
    for (const BagUpdateItem& entry : change.mUpdateItems) set_count(entry, touched);
    if (touched.any({ITM_MY_GOLD, ITM_MY_GEMS})) events().raise(CURRENCY_UPDATE);
    if (touched.any({ITM_MY_EXP})) events().raise(EXP_UPDATE);
    if (touched.any({ITEM_VIP_EXP})) events().raise(VIP_EXP_GET);
    if (touched.any({ITEM_ACTCOIN1})) events().raise(ACT_COIN_UPDATE);
    events().raise(MDM_VIEW_UPDATE, false);
    events().raise(BAG_UPDATE);
    after_replies([touched = std::move(touched)] { touched.update_red_dots(); });
}

// Questions

const QvBagITEM* ItemBag::get_bag_item(int32_t item) const {
    const auto found = mItems.find(item);
    return found == mItems.end() ? nullptr : &found->second;
}

const QvBagEQUIP* ItemBag::get_bag_equip(int32_t item) const {
    const auto found = mEquip.find(item);
    return found == mEquip.end() ? nullptr : &found->second;
}

int64_t ItemBag::get_item_counts(int32_t item) const {
    const QvBagITEM* held = get_bag_item(item);
    return held ? held->mCount : 0;
}

int64_t ItemBag::get_my_gold() const { return get_item_counts(ITM_MY_GOLD); }
int64_t ItemBag::get_my_gems() const { return get_item_counts(ITM_MY_GEMS); }
int64_t ItemBag::get_my_exp() const { return get_item_counts(ITM_MY_EXP); }
int64_t ItemBag::get_bag_voucher() const { return get_item_counts(ITM_MY_DAIJQ); }

std::vector<const QvBagITEM*> ItemBag::get_item_by_kind(int32_t kind, std::optional<int32_t> position) const {
    std::vector<const QvBagITEM*> items;
    for (const auto& [id, item] : mItems) {
        const JXItemCsv* row = item.get_item_cfg();
        if (row && row->is_item_kind(kind) && row->mItemPos == position.value_or(row->mItemPos)) items.push_back(&item);
    }
    return items;
}

std::vector<const QvBagITEM*> ItemBag::get_equip_coin() const {
    std::vector<const QvBagITEM*> coins;
    for (const int32_t id : {EQUIP_COIN_1, EQUIP_COIN_2, EQUIP_COIN_3}) {
        if (const QvBagITEM* coin = get_bag_item(id)) coins.push_back(coin);
    }
    return coins;
}

bool ItemBag::is_full_item(int32_t item) const {
    if (static_cast<double>(mItems.size() + mEquip.size()) < get_const_value(COMMON_BAG_MAX)) return false;
    return !get_bag_item(item) && !get_bag_equip(item);
}

std::vector<const QvBagEQUIP*> ItemBag::get_equip_by_itemKind(int32_t kind) const {
    std::vector<const QvBagEQUIP*> pieces;
    for (const auto& [id, piece] : mEquip) {
        const JXItemCsv* row = piece.get_item_cfg();
        if (row && row->is_item_kind(kind)) pieces.push_back(&piece);
    }
    return pieces;
}

std::vector<const QvBagITEM*> ItemBag::get_strength_material() const {
    std::vector<const QvBagITEM*> material;
    for (const QvBagEQUIP* piece : get_equip_by_itemKind(IKND_EQP)) material.push_back(piece);
    for (const QvBagITEM* coin : get_equip_coin()) material.push_back(coin);
    return material;
}
