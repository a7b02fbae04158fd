#include "gifts/welfare/state.h"

#include "app/on_message.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/questions.h"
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

constexpr EventKey<> ASK_WELFARE{"AskWelfare"};  // a page may have opened

AskWhen while_open(int32_t page, double seconds) {
    const auto is_open = [page] { return is_open_and_not_closed(F_FULI_ID) && is_open_and_not_closed(page); };
    return {.in_hall = seconds, .on_new_day = true, .also_on = &ASK_WELFARE, .only_if = is_open};
}

}  // namespace

RewardState Welfare::getLevelGiftRewardState(int32_t level) const {
    return level_gifts_.contains(level) ? static_cast<RewardState>(level_gifts_.at(level)) : REWARD_NOT_YET;
}

void Welfare::hear(Node& world) {
    hear_sign_in(world);
    hear_level_gifts(world);
    keep_known(JexMsgActSignInDataMsg{}, while_open(F_SIGN_ID, 0.2));
    keep_known(JexMsgLevelGiftDataMsg{}, while_open(F_DJLB_ID, 0.4));
    AskWhen cards = while_open(F_CARD_ID, 0.4);
    cards.only_if = [is_open = cards.only_if] { return getMonthCardData(MONTH_CARD_PLAIN) || is_open(); };
    keep_known(JexMsgMonthCardDataMsg{}, cards);  // the mall shows them, too
    const auto look_whether_open = [this] {
        if (!sign_in_ && is_data_update()) events().raise(ASK_WELFARE);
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
