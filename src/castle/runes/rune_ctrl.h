#pragma once

#include <string>

#include "engine/geometry.h"
#include "player/bag_rune.h"
#include "tables/castle/rune_limits.h"

// What all views of runes ask: words and colours, and whether a rune of the bag is worth anything to its slot.

/// How views remember a stack: a reconnect replaces the records.
struct RuneRef {
    int32_t kind = 0, id = 0;

    const QvBagRune* find() const;  // none where it is gone
    bool operator==(const RuneRef&) const = default;
};
const QvBagRune* socketed_rune(int32_t kind);
inline bool is_filled(const RuneAdded& extra) { return extra.mAttr.mArg1 > 0; }
inline bool is_same_attr(const RuneAdded& a, const RuneAdded& b) {
    return a.mAttr.mArg1 == b.mAttr.mArg1 && a.mTarget == b.mTarget;
}
bool has_extras(const QvBagRune& rune);
int32_t grade_of(const QvBagRune& rune);
int32_t spare_runes(const QvBagRune& rune);  // so many of its stack aren't in the slot

// Advice

bool checkEquip(const QvBagRune& rune);  // it is better than the one in its slot
struct RerollAdvice {
    bool canClear = false;  // one of its extra attributes would better the socketed rune
    bool show = false;      // moving one is offered all the same
};
RerollAdvice checkClear(const QvBagRune& rune);

enum class TIPS_ST { EQUIP = 1, CLEAR = 2, RESOLVE = 3, SHOW = 4 };
TIPS_ST advice_for(const QvBagRune& rune);

/// The stacks that the bag shows of a kind, those first with which there is something to do.
std::vector<int32_t> list_bag_runes(int32_t kind);
bool can_forge(int32_t kind, int32_t grade);

// Words

std::string getEXName(int32_t target);
std::string getTypeStr(int32_t kind);
std::string getRuneDesc(int32_t quality);
Color getAddTxtColor(int32_t quality);
std::string extra_name(const RuneAdded& extra);   // "弓箭手攻击:"
std::string extra_value(const RuneAdded& extra);  // "+30"
std::string grade_and_type(const QvBagRune& rune);
std::string opens_at_stage(int32_t kind);
