#pragma once

#include <map>
#include <string>
#include <vector>

#include "protocol/rune.h"

struct RuneCsvCompose;
struct BattleGear;
struct QvBagHERO;

/// A stack of runes.
struct QvBagRune : JexRuneStruct {
    int32_t mType = 1;  // its kind, and with it its slot

    const RuneCsvCompose* get_item_cfg() const;
};

/// One of the five rune slots.
struct RuneSlot {
    int32_t mType = 0;
    int32_t mMaxStarLv = 0;
    int32_t mCurLogicId = 0;                        // the rune in it, 0 for none
    std::map<int32_t, RuneAttrArgs> mSlotAttrList;  // what nurturing has added, by property
};

/// A named group of attribute operations, as battles and units take them.
struct AttrGroup {
    std::string mNames;
    std::string mAtrs;  // operations, each with a | behind it
};

/// What the player's runes give to units of this kind.
std::vector<AttrGroup> get_slot_rune_atr_ary(int32_t unit_kind);
void apply_slot_rune_atrs(int32_t unit_kind, BattleGear& gear);
void apply_rune_to_baghero(int32_t unit_kind, QvBagHERO& unit);
