#include "tables/temple/steps.h"

#include <algorithm>

#include "tables/hero_level.h"

namespace {

const TempleCsvStar* star_of(int32_t star) { return get_star_data(star / STAR_BEGIN_INDEX, star); }

int64_t total_level(const StarProgress& star) { return (int64_t{star.mPhase} - 1) * STAR_PHASE_COUNT + star.mLv; }

}  // namespace

UpgradeStep statue_step(int32_t statue, int32_t level) {
    const ShenXLvUpCsv* now = get_shenx_cfg(statue, level);
    if (!now || !get_shenx_cfg(statue, level + 1)) return {.at_top = true};
    return {.costs = {{get_shx_item_id(statue), now->mUpCosts}}};
}

UpgradeStep magic_step(int32_t source, int32_t level) {
    const BuildCsvMagic* now = get_build_magic_data(source, level);
    if (!now || !get_build_magic_data(source, level + 1)) return {.at_top = true};
    return {.costs = {{now->mUpCostItem, now->mUpCostItemNum}}, .limit = {StepLimit::Temple, now->mLmtMgc}};
}

UpgradeStep hall_step(int32_t level, int32_t charges, int32_t cap) {
    const HeroLvUp* row = get_lvCost_cfg(level);
    if (!row || level >= cap) return {.at_top = true};
    std::vector<ItemCount> costs = row->mHeroCList;
    costs.resize(std::min<size_t>(costs.size(), charges < kChargesALevel ? 2 : 3));
    return {.costs = std::move(costs)};
}

StarProgress star_progress(int32_t star, const StarProgress& current) {
    if (star == current.mStarID) return current;
    return star < current.mStarID ? StarProgress{star, STAR_PHASE_MAX, STAR_PHASE_COUNT} : StarProgress{star, 1, 0};
}

StarProgress star_target(const StarProgress& star) {
    if (star.mLv < STAR_PHASE_COUNT) return {star.mStarID, star.mPhase, star.mLv + 1};
    return {star.mStarID, std::min(star.mPhase, STAR_PHASE_MAX) + 1, 1};
}

UpgradeStep star_step(const StarProgress& star) {
    const StarProgress target = star_target(star);
    const TStarUpItem* row = get_star_up_cfg(target.mStarID, target.mPhase, target.mLv);
    return row ? UpgradeStep{.costs = {row->mUpCost}} : UpgradeStep{.at_top = true};
}

STAR_ST star_state(int32_t star, const StarProgress& current, int32_t hall_level) {
    if (star < current.mStarID) return STAR_ST::ST4;
    const TempleCsvStar* row = star_of(star);
    if (!row || hall_level < row->mActivationCond) return STAR_ST::ST1;
    if (star > current.mStarID) {
        const bool is_next = star - 1 == current.mStarID && star_state(star - 1, current, hall_level) == STAR_ST::ST4;
        return is_next ? STAR_ST::ST2 : STAR_ST::ST1;
    }
    const int64_t total = total_level(current);
    return total >= row->mMaxLv ? STAR_ST::ST4 : total > 0 ? STAR_ST::ST3 : STAR_ST::ST2;
}
