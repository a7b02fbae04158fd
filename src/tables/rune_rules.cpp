#include "tables/rune_rules.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "tables/constant.h"
#include "tables/player_facts.h"

namespace {

constexpr int32_t kHighestStar = 7134;  // constant
constexpr size_t kForgingCosts = 3;

}  // namespace

Nurtured nurtured_of(const RuneCsvStarUp& star, int32_t property, double gained) {
    const JXAttrExe *cap = star.mAddAttr.find(property), *step = star.mPerAttr.find(property);
    if (!cap || !step || cap->mAttVal <= 0 || step->mAttVal <= 0) return {100, 0};
    const double left = std::max(cap->mAttVal - gained, 0.0);
    return {gained * 100 / cap->mAttVal, static_cast<int64_t>(std::ceil(left / step->mAttVal))};
}

SlotGrowth slot_growth(const RuneCsvCompose& rune, int32_t star, const std::map<int32_t, double>& gained) {
    SlotGrowth growth{.row = get_rune_star_up_data(rune.mNouAttrGr, star)};
    if (!growth.row) return growth;
    for (const JXAttrExe& base : rune.mRuneBasicAttr.list) {
        growth.steps_left += nurtured_of(*growth.row, base.mPropID, entry_or_empty(gained, base.mPropID)).steps_left;
    }
    if (growth.steps_left > 0) {
        growth.next = SlotGrowth::Nurture;
    } else if (star < get_const_value(kHighestStar, 10)) {
        const bool castle = player_facts().get_castle_level() >= growth.row->mLmtRune;
        growth.next = castle ? SlotGrowth::StarUp : SlotGrowth::NeedsCastle;
    }
    return growth;
}

int64_t forgeable_runes(const RuneCsvMake& recipe) {
    if (player_facts().module_facts().stage < recipe.mBuildCondition) return 0;
    std::optional<int64_t> runes;
    for (const ItemCount& cost :
         std::span(recipe.mBuildCost).first(std::min(recipe.mBuildCost.size(), kForgingCosts))) {
        if (cost.mCount <= 0) continue;
        const int64_t paid = player_facts().get_my_unique_item(cost.mCfgID) / cost.mCount;
        runes = std::min(runes.value_or(paid), paid);
    }
    return runes.value_or(0);
}

ItemCount salvage_yield(const RuneCsvCompose& rune, int64_t runes) {
    const ItemCount each = number_at(rune.mRecoveryPrice, 0);
    return {each.mCfgID, each.mCount * runes};
}

bool extra_fits(const RolledExtra& candidate, std::span<const RolledExtra> present, size_t open_lines) {
    const auto beaten = [&](const RolledExtra& other) {
        return get_attr_priority(candidate.group) > get_attr_priority(other.group);
    };
    const auto same = std::ranges::find_if(present, [&](const RolledExtra& other) {
        return other.property == candidate.property && other.target == candidate.target;
    });
    if (same != present.end()) return beaten(*same);
    return present.size() < open_lines || std::ranges::any_of(present, beaten);
}
