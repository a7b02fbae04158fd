#include "activity/celebration/seven_days.h"

#include "activity/kit/news.h"
#include "app/on_message.h"
#include "base/cells.h"
#include "common/hub/questions.h"
#include "gifts/menu_news.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/activity/welfare.h"

RewardState getSevenDaySignInState(int32_t day) {
    const auto& gifts = menu_news().seven_days;
    return gifts ? number_at(gifts->mStateList, static_cast<size_t>(day - 1)) : REWARD_NOT_YET;
}

int32_t first_seven_day_in(RewardState state) {
    for (int32_t day = 1; day <= KFQD_DAY; ++day) {
        if (getSevenDaySignInState(day) == state) return day;
    }
    return 0;
}

bool check7DGiftIsOpen() {
    if (!menu_news().seven_days || menu_news().seven_days->mStateList.empty()) return false;
    for (int32_t day = 1; day <= std::ssize(cfg_seven_day_gift_list()); ++day) {
        if (getSevenDaySignInState(day) != REWARD_TAKEN) return true;
    }
    return false;
}

void hear_seven_days(Node& world) {
    on_message(world, [](const JexMsgActSevenDayGiftMsgAck& gifts) {
        if (gifts.mRet == 0) tell_of_activity(SID_ACT_7DAY, {RID_LEFT_601050});
    });
    on_message(world, [](const JexMsgActSevenDayGiftGetMsgAck& taken) {
        auto& gifts = menu_news().seven_days;
        if (taken.mRet != 0 || !gifts || taken.mDayIndex < 1 || taken.mDayIndex > KFQD_DAY) return;
        const auto day = static_cast<size_t>(taken.mDayIndex);
        gifts->mStateList.resize(std::max(gifts->mStateList.size(), day));
        gifts->mStateList[day - 1] = REWARD_TAKEN;
        tell_of_activity(SID_ACT_7DAY, {RID_LEFT_601050});
    });
    const auto has_days_left = [] { return menu_news().seven_days && menu_news().seven_days->mLoginDay <= KFQD_DAY; };
    keep_known(JexMsgActSevenDayGiftMsg{}, {.on_new_day = true, .only_if = has_days_left});
}
