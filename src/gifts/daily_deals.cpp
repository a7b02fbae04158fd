#include "gifts/daily_deals.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/log.h"
#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/hub/new_day.h"
#include "player/events.h"
#include "tables/gifts/daily_gift.h"

int32_t get_daily_buy_times(int32_t gift) {
    const auto deal = std::ranges::find(daily_deals().deals, gift, &DailyDeal::mGiftID);
    return deal == daily_deals().deals.end() ? 0 : deal->mTimes;
}

std::optional<std::string> get_deal_offer(int32_t product) {
    if (!get_gift_daily_buy_data(product)) return {};
    const auto& [deals, end] = daily_deals();
    const bool listed = std::ranges::count(deals, product, &DailyDeal::mGiftID) > 0;
    return listed && (end == 0 || get_local_time() < end) ? "today" : "";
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

void hear_daily_deals(Node& world) {
    on_message(world, [](const MsgSCDayBUY& today) {
        if (today.mCodes != 0) return log_line("Er1164", {{"Code", today.mCodes}});
        constexpr int32_t kMinute = 60;
        daily_deals() = {today.mDatas, named_end(today.mRefTM, daily_deals().end)};
        if (today.mRefTM >= kMinute) expect_new_day(today.mRefTM);
        events().raise(EVN_CITY_MENU);
        events().raise(EVN_BUY_DAILY);
    });
}
