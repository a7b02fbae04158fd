#include "gifts/daily_deals.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"
#include "net/message_node.h"
#include "player/events.h"

int32_t get_daily_buy_times(int32_t gift) {
    const auto deal = std::ranges::find(daily_deals().deals, gift, &DailyDeal::mGiftID);
    return deal == daily_deals().deals.end() ? 0 : deal->mTimes;
}

void count_daily_deal(int32_t gift) {
    const auto deal = std::ranges::find(daily_deals().deals, gift, &DailyDeal::mGiftID);
    if (deal == daily_deals().deals.end()) return;
    ++deal->mTimes;
    events().raise(EVN_BUY_DAILY);
}

void try_send_daily_buy_msg() {
    if (daily_deals().deals.empty()) JexSendMsgToS(MsgCSDayBUY{});
}

void hear_daily_deals(QvMsgNode& world) {
    world.on([](const MsgSCDayBUY& today) {
        if (today.mCodes != 0) return log_line("Er1164", {{"Code", today.mCodes}});
        daily_deals().deals = today.mDatas;
        daily_deals().change_at = game_clock().steady() + today.mRefTM;
        events().raise(EVN_CITY_MENU);
        events().raise(EVN_BUY_DAILY);
    });
}
