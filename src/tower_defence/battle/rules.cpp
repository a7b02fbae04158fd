#include "tower_defence/battle/rules.h"

#include <algorithm>

bool TdPurse::add_td_gold(int32_t gold) {
    if (gold > 0) mTdGold += gold;
    return gold > 0;
}

bool TdPurse::reduce_td_gold(int32_t price) {
    if (!is_gold_enough(price)) return false;
    mTdGold -= price;
    return true;
}

bool TdPurse::reduce_td_life(int32_t lives) {
    if (lives > 0) mTdLife = std::max(mTdLife - lives, 0);
    return lives > 0;
}

bool TdRevival::pass(double dt) {
    if (!mLifeLd || (*mLifeLd -= dt) > 0) return false;
    mLifeLd.reset();
    return true;
}

float TdRevival::percent_left() const {
    return mLifeLd && mMaxLd > 0 ? static_cast<float>(100 * *mLifeLd / mMaxLd) : 0;
}

double TdSkill::use(double base) {
    mCurTM = 0;
    const double factor = (1 + bonus) * base;
    bonus = std::min(bonus + growth.mVa1, growth.mVa2);
    return factor;
}

TdSkill td_arrow_skill() {
    const auto [unit, seconds] = get_td_const("ArchSkl");
    return {
        .mUnit = static_cast<int32_t>(unit), .mMaxCD = seconds, .mbArch = true, .growth = get_td_const("ArchPerSkl")};
}

TdSkill td_army_call(int32_t army) {
    return {.mUnit = static_cast<int32_t>(get_td_const("ArmyCall").mVa1),
            .mMaxCD = get_td_const("ArchSkl").mVa2,  // both charge in the same time
            .mCall = army,
            .growth = get_td_const("ArmyPerCall")};
}

TdRelease judge_td_release(const TdTouch& touch, int32_t ground, bool in_gather) {
    const TdTouchMode mode = touch.mTchOpt;
    if (mode == TD_TCH_MEET && ground < LCK_VAL2) ground = in_gather ? LCK_FREE : LCK_VAL2;

    TdRelease release{.ends_mode = mode != TD_TCH_MEET && !touch.moved && touch.mSelIdC < 1};
    if (touch.mSelIdC < 1 && mode != TD_TCH_NONE && !release.ends_mode) {
        release.mark = ground >= LCK_VAL2    ? TdMark::cross
                       : mode == TD_TCH_MEET ? TdMark::gather
                       : mode == TD_TCH_MOVE ? TdMark::none
                                             : TdMark::click;
    }
    const bool dragged = touch.moved && mode == TD_TCH_MOVE && touch.mSelIdC > 1;
    release.deed = ground > LCK_FREE     ? TdRelease::stop_leader
                   : mode == TD_TCH_MEET ? TdRelease::set_gather
                   : mode == TD_TCH_SKIL ? TdRelease::nothing
                   : dragged             ? TdRelease::move_leader
                                         : TdRelease::let_leader_go;
    return release;
}
