#pragma once

#include <cstdint>
#include <optional>
#include <variant>
#include <vector>

#include "tables/item_kinds.h"

/// One thing that a player can own, as cells, tips and reward windows show it. A value of its own: bag objects are
/// merged, replaced and deleted at any moment, so nothing on the screen points into the bag.
struct ItemDT {
    int32_t mCfgID = 0;
    std::optional<int64_t> mCount;  // none: no number is shown
    int32_t mKind = POL_NONE;
    int32_t mArtiLv = 0;            // of an artifact
    std::optional<int32_t> mStar;   // of a rune, 0 to 25
    std::optional<int32_t> mGrade;  // of a gem
    int32_t mDmDLv = 0;
    int64_t mDbID = 0;
};

/// A hero as cells show it: one's own, another player's, or one that could be had.
struct HeroDT {
    int32_t mCfgID = 0;
    int32_t mHeroLv = 1;
    int32_t mColor = 0;       // grade, 1 to 15
    int32_t mLvWake = 0;      // how often it has been woken up; 0: no mark
    int64_t mDbID = 0;        // 0: it isn't in the bag
    int64_t mCount = 0;       // 0: no number is shown
    int32_t mHeroUseLv = 0;   // the level that it fights with; 0: its own
    bool mIsValHero = false;  // lent by the temple
    bool mHideLv = false;
};

/// Something gained, with what became of it.
struct Reward {
    std::variant<ItemDT, HeroDT> what;
    int64_t mailed = 0;      // how many went to the mail because the bag was full
    bool no_detail = false;  // a touch shows no card
};
