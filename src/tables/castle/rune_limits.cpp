/*
 * Answers questions about rune slots, extra lines and appraisal from the constants, with fallbacks
 * for some missing or too small values.
 */
#include "tables/castle/rune_limits.h"

#include <algorithm>
#include <array>

#include "base/log.h"
#include "tables/castle/ids.h"
#include "tables/constant.h"

namespace {

// Both searches below take the first match, so this order decides the result. If the grades were
// 8, 5 and 3, grade 6 would pass over 8 and stop at 5. Constants that don't exist are skipped.
constexpr std::array kLineThresholds = {GRADE_NUM_ITEM3, GRADE_NUM_ITEM2, GRADE_NUM_ITEM1};  // grade, lines

int32_t second_of(int32_t constant) { return static_cast<int32_t>(get_const_value2(constant)); }

}  // namespace

int32_t getOpenLv(int32_t slot) {
    // The ids are consecutive: slot 3 reads 24001 + 3 - 1 = 24003.
    return slot >= 1 && slot <= kRuneSlots ? get_const_whole(SLOT_OPEN_LEVEL1 + slot - 1) : 0;
}

int32_t getMaxAddNum() {
    if (const int32_t most = get_const_whole(MAX_ADD_NUM); most >= 1) return most;
    log_line("RuneMaxNum", {{"const", int32_t{MAX_ADD_NUM}}}, "[lostRuneMaxNum]");
    return 6;
}

int32_t getOpenNum(int32_t grade) {
    for (const int32_t threshold : kLineThresholds) {
        if (get_const_of(threshold) && get_const_whole(threshold) <= grade) return second_of(threshold);
    }
    return 0;
}

int32_t getOpenGrade(int32_t lines) {
    for (const int32_t threshold : kLineThresholds) {
        if (get_const_of(threshold) && second_of(threshold) <= lines) return get_const_whole(threshold);
    }
    return 0;
}

int32_t getMaxAppraiseNum() { return std::max(get_const_whole(RUNE_APPRAISE_MAX), 1); }
ItemCount getAppraiseCost() { return get_const_price(RUNE_APPRAISE_COST); }
