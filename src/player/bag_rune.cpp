#include "player/bag_rune.h"

#include "player/attr_exe.h"
#include "player/battle_bag.h"
#include "player/battle_gear.h"
#include "tables/rune.h"

const RuneCsvCompose* QvBagRune::get_item_cfg() const { return get_rune_compose_data(mCfgID); }

namespace {

/// The number by which runes name a kind of unit, or 0.
int32_t rune_target(int32_t unit_kind) {
    for (size_t i = 0; i < kRuneTargets.size(); ++i) {
        if (kRuneTargets[i].kind == unit_kind) return static_cast<int32_t>(i) + 1;
    }
    return 0;
}

/// What the rune itself gives, which its slot has made more of.
std::string base_atrs(const RuneSlot& slot, const RuneCsvCompose& row) {
    std::string text;
    for (JXAttrExe operation : row.mRuneBasicAttr.list) {
        const auto nurtured = slot.mSlotAttrList.find(operation.mPropID);
        if (nurtured != slot.mSlotAttrList.end()) operation.mAttVal += static_cast<double>(nurtured->second.mArg2);
        text += operation.atrex_to_string() + "|";
    }
    return text;
}

std::string extra_atrs(const QvBagRune& rune, int32_t target) {
    std::string text;
    for (const RuneAdded& extra : rune.mAddAttrList) {
        if (extra.mTarget != target) continue;
        const JXAttrExe operation{.mPropID = extra.mAttr.mArg1,
                                  .mAttVal = static_cast<double>(extra.mAttr.mArg2),
                                  .mMethod = extra.mAttr.mArg3,
                                  .mDTfrm = extra.mAttr.mArg4};
        text += operation.atrex_to_string() + "|";
    }
    return text;
}

}  // namespace

std::vector<AttrGroup> get_slot_rune_atr_ary(int32_t unit_kind) {
    std::vector<AttrGroup> groups;
    const int32_t target = rune_target(unit_kind);
    if (target == 0) return groups;
    const BatOBJBag& bag = get_battle_bag();
    for (const auto& [kind, slot] : bag.mRuneSlot) {
        const QvBagRune* rune = slot.mCurLogicId > 0 ? bag.get_bag_rune(slot.mCurLogicId, kind) : nullptr;
        if (!rune) continue;
        const RuneCsvCompose* row = rune->get_item_cfg();
        if (row && unit_kind == OBJT_HERO) groups.push_back({"runeBase" + std::to_string(kind), base_atrs(slot, *row)});
        if (std::string extra = extra_atrs(*rune, target); !extra.empty()) {
            groups.push_back({"runeExtra" + std::to_string(kind), std::move(extra)});
        }
    }
    return groups;
}

void apply_slot_rune_atrs(int32_t unit_kind, BattleGear& gear) {
    for (const auto& [kind, slot] : get_battle_bag().mRuneSlot) {  // also what has been taken out
        for (const char* group : {"runeBase", "runeExtra"}) gear.group(group + std::to_string(kind));
    }
    for (AttrGroup& group : get_slot_rune_atr_ary(unit_kind)) gear.group(group.mNames).texts = {group.mAtrs};
}

void apply_rune_to_baghero(int32_t unit_kind, QvBagHERO& unit) {
    for (const AttrGroup& group : get_slot_rune_atr_ary(unit_kind)) apply_text_to(group.mAtrs, unit);
}
