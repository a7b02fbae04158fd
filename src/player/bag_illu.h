#pragma once

#include "player/bag_object.h"

struct GameIlluCsv;

/// A card of the mini-games' collection.
struct QvBagIllu : BagObject {
    using BagObject::BagObject;
    const GameIlluCsv* get_item_cfg() const;

    int32_t get_quality() const override;
    ItemDT shown() const override;
    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
    TipHead get_tip_head() const override;
};
