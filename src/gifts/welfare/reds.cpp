#include <algorithm>

#include "common/hub/red_rule.h"
#include "gifts/menu_news.h"
#include "gifts/month_cards.h"
#include "gifts/welfare/state.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/gifts/ids.h"
#include "tables/gifts/level_gift.h"

namespace {

bool sign_in_waits() {
    const auto& today = welfare().getSignInData();
    return today && today->mTimes < today->mMaxTimes;
}

bool level_gift_waits() {
    return std::ranges::any_of(cfg_level_gift_data(), [](const GiftCsvLevel& row) {
        return welfare().getLevelGiftRewardState(row.mLevel) == REWARD_READY && get_battle_bag().mPlyLvl >= row.mLevel;
    });
}

bool month_card_waits() {
    return std::ranges::any_of(std::array{MONTH_CARD_PLAIN, MONTH_CARD_SUPER}, [](MonthCardType type) {
        return getMonthCardData(type) && getMonthCardData(type)->reward_waits();
    });
}

bool first_recharge_waits() {
    const auto& days = menu_news().first_recharge;
    return days && std::ranges::any_of(days->mGiftList, [](const auto& day) { return day.second == REWARD_READY; });
}

}  // namespace

void add_welfare_reds() {
    add_red_rule({.id = RID_FULI_601001, .lit = sign_in_waits});
    add_red_rule({.id = RID_FULI_601002, .lit = level_gift_waits});
    add_red_rule({.id = RID_FULI_601003, .lit = month_card_waits});
    add_red_rule({.id = RID_LEFT_601020, .lit = first_recharge_waits});
    refresh_reds_on(LEVEL_CHANGE, {RID_FULI_601002});
}
