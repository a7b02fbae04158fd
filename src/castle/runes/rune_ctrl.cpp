#include "castle/runes/rune_ctrl.h"

#include <algorithm>
#include <array>
#include <ranges>
#include <tuple>

#include "base/game_text.h"
#include "player/battle_bag.h"
#include "tables/attribute_show.h"
#include "tables/rune_rules.h"

namespace {

RolledExtra as_rolled(const RuneAdded& extra) { return {extra.mExtraId, extra.mAttr.mArg1, extra.mTarget}; }

std::pair<int32_t, int32_t> rank_of(const QvBagRune& rune) {
    const RuneCsvCompose* row = rune.get_item_cfg();
    return row ? std::pair(row->mRuneColor, row->mAttrColor) : std::pair(0, 0);
}

}  // namespace

const QvBagRune* RuneRef::find() const { return get_battle_bag().get_bag_rune(id, kind); }

const QvBagRune* socketed_rune(int32_t kind) {
    const RuneSlot* slot = get_battle_bag().get_rune_slot_item(kind);
    return slot && slot->mCurLogicId > 0 ? RuneRef{kind, slot->mCurLogicId}.find() : nullptr;
}

bool has_extras(const QvBagRune& rune) { return std::ranges::any_of(rune.mAddAttrList, is_filled); }
int32_t grade_of(const QvBagRune& rune) { return rank_of(rune).first; }

int32_t spare_runes(const QvBagRune& rune) {
    const RuneSlot* slot = get_battle_bag().get_rune_slot_item(rune.mType);
    return std::max(rune.mCount, 1) - (slot && slot->mCurLogicId == rune.mDbID);
}

bool checkEquip(const QvBagRune& rune) {
    const QvBagRune* socketed = socketed_rune(rune.mType);
    return !socketed || rank_of(rune) > rank_of(*socketed);
}

RerollAdvice checkClear(const QvBagRune& rune) {
    const QvBagRune* socketed = socketed_rune(rune.mType);
    if (!socketed || socketed->mAddAttrList.empty()) return {};
    std::vector<RolledExtra> present;
    for (const RuneAdded& extra : socketed->mAddAttrList) {
        if (is_filled(extra)) present.push_back(as_rolled(extra));
    }
    RerollAdvice advice;
    for (const RuneAdded& extra : rune.mAddAttrList) {
        if (!is_filled(extra)) continue;
        if (extra_fits(as_rolled(extra), present, static_cast<size_t>(getOpenNum(grade_of(*socketed))))) {
            return {true, true};
        }
        advice.show = std::ranges::none_of(socketed->mAddAttrList, [&](const RuneAdded& own) {
            return is_same_attr(own, extra) && extra.mAttr.mArg2 <= own.mAttr.mArg2;
        });
    }
    return advice;
}

TIPS_ST advice_for(const QvBagRune& rune) {
    if (checkEquip(rune)) return TIPS_ST::EQUIP;
    const RerollAdvice reroll = checkClear(rune);
    return reroll.canClear ? TIPS_ST::CLEAR : reroll.show ? TIPS_ST::SHOW : TIPS_ST::RESOLVE;
}

std::vector<int32_t> list_bag_runes(int32_t kind) {
    std::vector<std::tuple<bool, bool, bool, int32_t, int32_t>> order;
    for (const auto& [id, rune] : get_battle_bag().get_bag_rune_list(kind)) {
        if (spare_runes(rune) < 1) continue;
        order.emplace_back(rune.mIsValid != 0, !checkEquip(rune), !checkClear(rune).canClear, -rune.mCfgID, id);
    }
    std::ranges::sort(order);
    std::vector<int32_t> ids;
    for (const auto& entry : order) ids.push_back(std::get<4>(entry));
    return ids;
}

bool can_forge(int32_t kind, int32_t grade) {
    const RuneCsvMake* recipe = get_rune_make_data(kind, grade);
    return recipe && forgeable_runes(*recipe) >= 1;
}

std::string getEXName(int32_t target) {
    if (target < 1 || target > std::ssize(kRuneTargets)) return "";
    return std::string(kRuneTargets[static_cast<size_t>(target) - 1].name);
}

std::string getTypeStr(int32_t kind) {
    return kind < 1 || kind > kRuneSlots ? "" : std::string(kRuneKindNames[static_cast<size_t>(kind) - 1]);
}

std::string getRuneDesc(int32_t quality) {
    if (quality < 1 || quality > 10) return "";
    if (quality <= 4) return get_game_text(44002030, "蓝色");
    return quality <= 6 ? get_game_text(44002036, "紫色描述") : get_game_text(44002037, "橙色描述");
}

Color getAddTxtColor(int32_t quality) {
    constexpr std::array<uint32_t, 5> kColours = {0x66ff99, 0x81bbe5, 0xe982fe, 0xdc8238, 0xff5a5a};
    return Color::hex(quality < 1 || quality > 10 ? 0xffffff : kColours[static_cast<size_t>(quality - 1) / 2]);
}

std::string extra_name(const RuneAdded& extra) {
    return getEXName(extra.mTarget) + get_attr_name(extra.mAttr.mArg1) + ":";
}

std::string extra_value(const RuneAdded& extra) {
    const auto& [property, value, method, source] = extra.mAttr;
    return JXAttrExe{.mPropID = property, .mAttVal = static_cast<double>(value), .mMethod = method, .mDTfrm = source}
        .get_val_desc();
}

std::string grade_and_type(const QvBagRune& rune) {
    return std::to_string(grade_of(rune)) + "阶" + getTypeStr(rune.mType);
}

std::string opens_at_stage(int32_t kind) { return std::to_string(getOpenLv(kind)) + "关解锁"; }
