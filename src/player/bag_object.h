#pragma once

#include <memory>

#include "player/things.h"
#include "player/tip_section.h"

struct JXItemCsv;
struct QvBagHERO;
struct QualityColors;
struct PropShown;

/// A thing in one of the player's bags. What it is, its id and its table say; this is what all of them can be asked.
///
/// Things come and go with every message, so nobody keeps a pointer to one: keep its id.
struct BagObject {
    int64_t mDbID = 0;
    int32_t mCfgID = 0;
    int64_t mCount = 0;

    BagObject() = default;
    BagObject(int64_t db_id, int32_t cfg_id) : mDbID(db_id), mCfgID(cfg_id) {}
    virtual ~BagObject() = default;

    int64_t get_db_id() const { return mDbID; }
    int32_t get_cfg_id() const { return mCfgID; }

    virtual int32_t get_quality() const = 0;  // 1 where its table doesn't know it
    const QualityColors* get_show_color() const;

    virtual ItemDT shown() const;  // as a cell shows it

    /// The sections of its card. `wearer` is the hero whom the player looks at, or none.
    virtual std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const = 0;
    virtual TipHead get_tip_head() const;

    /// The combat power that it brings to this hero; without one, that of the thing by itself.
    virtual double get_my_power(const QvBagHERO* wearer) const { return static_cast<void>(wearer), 0; }
    /// The same with one of the player's heroes: equipment and artifacts count him only while he wears them.
    double get_power_val(int64_t hero) const;

protected:
    BagObject(const BagObject&) = default;
    BagObject& operator=(const BagObject&) = default;
};

/// A stack of an ordinary item: materials, fragments, boxes, currencies.
struct QvBagITEM : BagObject {
    int64_t mGetTime = 0;  // when it came, as the server says

    using BagObject::BagObject;
    const JXItemCsv* get_item_cfg() const;

    int32_t get_quality() const override;
    std::vector<TipSection> get_all_attrs(ItmTipViewType view, const QvBagHERO* wearer) const override;
};

std::vector<TipAttribute> tip_attributes(const std::vector<PropShown>& shown);

/// The thing that a cell shows, made anew, with all that can be asked of it; none where no table knows it. It isn't
/// the one in the bag: its count is that of the cell.
std::unique_ptr<BagObject> make_bag_object(const ItemDT& thing);
