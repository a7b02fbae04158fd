#include "gifts/welfare/state.h"

#include "app/on_message.h"
#include "app/timers.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/new_day.h"
#include "common/hub/red_rule.h"
#include "gifts/month_cards.h"
#include "player/events.h"
#include "protocol/recharge.h"
#include "protocol/welfare.h"
#include "tables/gifts/ids.h"
#include "tables/purchase/chart.h"

namespace {

void tell_of_welfare(int32_t page, int32_t red) {
    events().raise(EVN_WELFARE, page);
    add_dirty_red(red);
}

/// Cards that are known ask for themselves.
void updateFuLiData() {
    if (!is_open_and_not_closed(F_FULI_ID)) return;
    if (is_open_and_not_closed(F_SIGN_ID)) add_msg_sender_timer(0.2, JexMsgActSignInDataMsg{});
    if (is_open_and_not_closed(F_DJLB_ID)) add_msg_sender_timer(0.4, JexMsgLevelGiftDataMsg{});
    if (is_open_and_not_closed(F_CARD_ID) && !getMonthCardData(MONTH_CARD_PLAIN))
        add_common_timer(0.4, sendMonthCardDataMsg);
}

}  // namespace

RewardState Welfare::getLevelGiftRewardState(int32_t level) const {
    return level_gifts_.contains(level) ? static_cast<RewardState>(level_gifts_.at(level)) : REWARD_NOT_YET;
}

void Welfare::hear(Node& world) {
    hear_sign_in(world);
    hear_level_gifts(world);
    for (const EventKey<>* occasion : {&EVN_WORLD_READY, &EVN_NEW_DAY, &EVN_RECONNECTED})
        world.listen(*occasion, updateFuLiData);
    const auto look_whether_open = [this] {
        if (!sign_in_ && is_data_update()) updateFuLiData();
    };
    world.listen(MAIN_STATE_UPDATE, look_whether_open);
    world.listen(LEVEL_CHANGE, look_whether_open);
}

void Welfare::hear_sign_in(Node& world) {
    on_message(world, [this](const JexMsgActSignInDataMsgAck& today) {
        if (today.mRet != 0) return;
        sign_in_ = {today.mMonth, today.mDay, today.mTimes, today.mMaxTimes};
        tell_of_welfare(F_SIGN_ID, RID_FULI_601001);
    });
    on_message(world, [this](const JexMsgActSignInGetMsgAck& taken) {
        if (taken.mRet != 0 || !sign_in_) return;
        ++sign_in_->mTimes;
        tell_of_welfare(F_SIGN_ID, RID_FULI_601001);
    });
    on_message(world, [this](const JexMsgMallBuyMsgAck& paid) {
        if (!get_mall_chart_data(paid.mGiftId) || !sign_in_ || sign_in_->mMaxTimes != 1) return;
        sign_in_->mMaxTimes = 2;
        tell_of_welfare(F_SIGN_ID, RID_FULI_601001);
    });
}

void Welfare::hear_level_gifts(Node& world) {
    on_message(world, [this](const JexMsgLevelGiftDataMsgAck& all) {
        if (all.mRet != 0) return;
        level_gifts_ = all.mStateList;
        tell_of_welfare(F_DJLB_ID, RID_FULI_601002);
    });
    on_message(world, [this](const JexMsgLevelGiftGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        level_gifts_[taken.mLevel] = REWARD_TAKEN;
        tell_of_welfare(F_DJLB_ID, RID_FULI_601002);
    });
    on_message(world, [this](const JexMsgLevelGiftNotifyMsgAck& reached) {
        level_gifts_[reached.mLevel] = REWARD_READY;
        tell_of_welfare(F_DJLB_ID, RID_FULI_601002);
    });
}
