#include "gifts/welfare/first_recharge.h"

#include <algorithm>

#include "app/on_message.h"
#include "common/hub/questions.h"
#include "common/hub/red_rule.h"
#include "gifts/events.h"
#include "gifts/menu_news.h"
#include "player/events.h"
#include "player/profile.h"
#include "protocol/mall.h"
#include "tables/activity/welfare.h"
#include "tables/gifts/ids.h"

namespace {

struct FirstPayment {
    bool unanswered = false;
};
bool& first_payment_is_unanswered() { return session().get<FirstPayment>().unanswered; }

}  // namespace

bool is_first_recharge_known() { return menu_news().first_recharge && !first_payment_is_unanswered(); }

RewardState get_first_recharge_state(int32_t day) {
    const auto& days = menu_news().first_recharge;
    return days && days->mGiftList.contains(day) ? static_cast<RewardState>(days->mGiftList.at(day)) : REWARD_NOT_YET;
}

void hear_first_recharge(Node& world) {
    on_message(world, [](const JexMsgRechargeGiftDataMsgAck& days) {
        if (days.mRet != 0) return;
        first_payment_is_unanswered() = false;
        set_all_pay(days.mAmount * 0.01);
        events().raise(EVN_FIRST_PAY);
        add_dirty_red(RID_LEFT_601020);
    });
    on_message(world, [](const JexMsgRechargeGiftGetMsgAck& taken) {
        if (taken.mRet != 0) return;
        if (auto& days = menu_news().first_recharge) days->mGiftList[taken.mID] = REWARD_TAKEN;
        events().raise(EVN_FIRST_PAY);
        ask_menu_news(SID_SCHD);
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        if (std::ranges::count(get_first_recharge_prop(), paid.mGiftId, &ActCsvFirstRecharge::mGiftID) == 0) return;
        first_payment_is_unanswered() = true;
        events().raise(EVN_FIRST_PAY);
        ask_menu_news(SID_SCHD);
    });
    keep_known(JexMsgRechargeGiftDataMsg{}, once_known([] { return menu_news().first_recharge.has_value(); }));
}
