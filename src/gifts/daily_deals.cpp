#include "gifts/daily_deals.h"

#include <algorithm>

#include "app/on_message.h"
#include "base/clock.h"
#include "base/log.h"
#include "common/hub/new_day.h"
#include "player/events.h"
#include "tables/gifts/daily_gift.h"

namespace {

bool have_ended() {
    const double change_at = daily_deals().change_at;
    return change_at != 0 && change_at <= game_clock().steady();
}

}  // namespace

int32_t get_daily_buy_times(int32_t gift) {
    const auto deal = std::ranges::find(daily_deals().deals, gift, &DailyDeal::mGiftID);
    return deal == daily_deals().deals.end() ? 0 : deal->mTimes;
}

std::optional<std::string> get_deal_offer(int32_t product) {
    if (!get_gift_daily_buy_data(product)) return {};
    return std::ranges::count(daily_deals().deals, product, &DailyDeal::mGiftID) > 0 && !have_ended() ? "today" : "";
}

void count_daily_deal(int32_t gift) {
    const auto deal = std::ranges::find(daily_deals().deals, gift, &DailyDeal::mGiftID);
    if (deal == daily_deals().deals.end()) return;
    ++deal->mTimes;
    events().raise(EVN_BUY_DAILY);
}

void try_send_daily_buy_msg() {
    if (daily_deals().deals.empty() || have_ended()) JexSendMsgToS(MsgCSDayBUY{});
}

void hear_daily_deals(Node& world) {
    on_message(world, [&world](const MsgSCDayBUY& today) {
        if (today.mCodes != 0) return log_line("Er1164", {{"Code", today.mCodes}});
        constexpr double kMinute = 60;
        const int32_t left = std::max(today.mRefTM, 0);
        daily_deals() = {today.mDatas, left > 0 ? game_clock().steady() + left : 0};
        if (left >= kMinute) expect_new_day(left);
        // A new day asks for the next ones. Where none begins, this does.
        world.after(
            left + kMinute, [] { JexSendMsgToS(MsgCSDayBUY{}); }, "deals");
        events().raise(EVN_CITY_MENU);
        events().raise(EVN_BUY_DAILY);
    });
}
