#pragma once

#include <map>
#include <vector>

#include "player/bag_equip.h"
#include "player/listed_ids.h"
#include "protocol/bag.h"

/// Items and equipment, a stack for each kind. Gold, diamonds and all other currencies are among the items.
class ItemBag {
public:
    std::map<int32_t, QvBagITEM> mItems;
    std::map<int32_t, QvBagEQUIP> mEquip;

    // From the server

    void loadServiceData(const JxGetBagMsgAck& page);
    void updateBagInfo(const JxUpdateBagInfoMsgAck& change);

    // Currencies

    int64_t get_item_counts(int32_t item) const;
    int64_t get_my_gold() const;
    int64_t get_my_gems() const;
    int64_t get_my_exp() const;
    int64_t get_bag_voucher() const;

    // Items

    const QvBagITEM* get_bag_item(int32_t item) const;
    std::vector<const QvBagITEM*> get_item_by_kind(int32_t kind, std::optional<int32_t> position = {}) const;
    std::vector<const QvBagITEM*> get_equip_coin() const;  // those that strengthen equipment
    bool is_full_item(int32_t item = 0) const;             // no room for this one

    // Equipment

    const QvBagEQUIP* get_bag_equip(int32_t item) const;
    std::vector<const QvBagEQUIP*> get_equip_by_itemKind(int32_t kind) const;
    std::vector<const QvBagITEM*> get_strength_material() const;

protected:
    ListedIds<int32_t> listed_items_;

private:
    /// What a change has touched: by that the red dots are judged.
    struct Touched;
    void set_count(const BagUpdateItem& change, Touched& touched);
};
