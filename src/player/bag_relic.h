#pragma once

#include "player/bag_object.h"

struct RelicCsv;

/// A stack of relics, which are inlaid in artifacts.
struct QvBagRelic : BagObject {
    using BagObject::BagObject;
    const RelicCsv* get_item_cfg() const;

    int32_t get_quality() const override;
    ItemDT shown() const override;
    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
};
