// The events that count every payment: its days, the week's sum, the day's tiers, and the rebate.

#include "protocol/recharge.h"
#include "standin/bag.h"
#include "standin/gifts/gifts.h"
#include "standin/resets.h"
#include "tables/gifts/top_up.h"
#include "tables/item_kinds.h"

namespace {

constexpr int32_t kTopUpWeek = 7;

struct TopUpBook {
    JexMsgLCHLDataMsgAck days{.mLoopNum = 1};
    bool day_counted = false, box_taken = false;
    JexMsgKFKHDataMsgAck carnival;
    int32_t cents_today = 0;
    std::set<int32_t> tiers_taken;  // today, of both kinds
    int32_t rebate = 0;             // diamonds of the week's earlier days

    int32_t rebate_with_today() const {
        int32_t gems = rebate;
        for (const PayRebateCsv& tier : get_pay_rebates()) gems += cents_today >= tier.mCount * 100 ? tier.mGems : 0;
        return gems;
    }
};

/// Carnival and rebate begin anew with each.
int32_t week_of_server(const Account& account) { return (day_of_server(account) - 1) / kTopUpWeek; }
int32_t day_of_week(const Account& account) { return (day_of_server(account) - 1) % kTopUpWeek; }  // from 0

/// Tiers for a bracket of levels are the daily top-up's; those for everybody, the day's cumulative pay.
std::vector<RechargeGift> tiers_of_today(const Account& account, RechargeType kind) {
    const TopUpBook& book = account.of<TopUpBook>();
    std::vector<RechargeGift> tiers;
    for (const GiftCsvDailyRecharge& row : table_of<GiftCsvDailyRecharge>().rows()) {
        const bool own_bracket = row.mType != 0 && row.mParam1 <= account.level && account.level <= row.mParam2;
        if (kind == RECH_TYPE_DAILY ? !own_bracket : kind != RECH_TYPE_DDPAY || row.mType != 0) continue;
        const bool earned = book.cents_today >= row.mCount * 100;
        tiers.push_back({row.mIdx, book.tiers_taken.contains(row.mIdx) ? REWARD_TAKEN
                                   : earned                            ? REWARD_READY
                                                                       : REWARD_NOT_YET});
    }
    return tiers;
}

Refusal take_daily_tier(StandIn& servers, const JexMsgDailyRechargeGetMsg& ask) {
    const auto tiers = tiers_of_today(servers.account, ask.mType);
    const auto tier = std::ranges::find(tiers, ask.mID, &RechargeGift::mID);
    if (tier == tiers.end() || tier->mState == REWARD_NOT_YET) return NOT_REACHED;
    if (!servers.account.of<TopUpBook>().tiers_taken.insert(ask.mID).second) return ALREADY_TAKEN;
    give(servers, get_gift_daily_item_recharge(ask.mID)->mReward, DAILYRECHARGEGIFT);
    return GRANTED;
}

Refusal take_top_up_day(StandIn& servers, TopUpBook& book, int32_t day) {
    const auto& rows = get_lchl_stage_gift(book.days.mLoopNum);
    if (day == 0 && !get_lchl_box()) return REFUSED;
    if (day < 0 || day > book.days.mDayNum || day > std::ssize(rows)) return NOT_REACHED;
    if (day == 0 ? std::exchange(book.box_taken, true) : !book.days.mGiftList.emplace(day, 1).second)
        return ALREADY_TAKEN;
    if (day == 0) book.days.mLastGetTime = static_cast<int32_t>(now_seconds());
    give(servers, (day == 0 ? get_lchl_box() : rows[static_cast<size_t>(day - 1)])->mReward, NEWAREAGIFTPAIDDAY);
    return GRANTED;
}

Refusal take_carnival_tier(StandIn& servers, JexMsgKFKHDataMsgAck& carnival, int32_t tier) {
    const auto& rows = get_kfkh_stage_gift(carnival.mStage);
    const auto row = std::ranges::find(rows, tier, &GiftCsvKFKH::mIdx);
    if (row == rows.end() || carnival.mSum < (*row)->mCount * 100) return NOT_REACHED;
    if (!carnival.mGiftList.emplace(tier, 1).second) return ALREADY_TAKEN;
    give(servers, (*row)->mReward, NEWAREAGIFTPAIDNUM);
    return GRANTED;
}

void count_top_up(StandIn& servers, TopUpBook& book, int32_t cents) {
    book.cents_today += cents;
    book.carnival.mSum += cents;
    if (!std::exchange(book.day_counted, true) && book.days.mDayNum < kTopUpWeek) {
        ++book.days.mDayNum;
        book.days.mLastTime = static_cast<int32_t>(now_seconds());
        servers.push(JexMsgLCHLMsgAck{book.days.mDayNum});
    }
    servers.push(JexMsgKFKHMsgAck{});
    for (const RechargeType kind : {RECH_TYPE_DAILY, RECH_TYPE_DDPAY, RECH_TYPE_PAYFAN})
        servers.push(JexMsgDailyRechargeMsgAck{kind});
}

void begin_top_up_day(StandIn& servers, TopUpBook& book) {
    book.rebate = book.rebate_with_today();
    book.cents_today = 0;
    book.day_counted = book.box_taken = false;
    book.tiers_taken.clear();
    if (std::ssize(book.days.mGiftList) >= kTopUpWeek) book.days = {.mLoopNum = book.days.mLoopNum + 1};
    if (day_of_week(servers.account) != 0) return;
    book.carnival = {};
    if (book.rebate > 0) change_item(servers, ITM_MY_GEMS, std::exchange(book.rebate, 0), RECHARGE_EXTRA_ITEM);
}

}  // namespace

void answer_top_ups(StandIn& servers) {
    Account& account = servers.account;
    TopUpBook& book = account.of<TopUpBook>();
    const auto carnival = [&]() -> JexMsgKFKHDataMsgAck& {
        book.carnival.mStage = week_of_server(account) + 1;
        return book.carnival;
    };

    servers.for_veteran([&] {
        book.days = {.mLoopNum = 1, .mDayNum = 2, .mGiftList = {{1, 1}}};
        book.carnival = {.mSum = 3600, .mGiftList = {{1, 1}}};
    });
    on_payment(servers, [&](const Payment& paid) { count_top_up(servers, book, paid.cents); });
    on_new_day(servers, [&] { begin_top_up_day(servers, book); });

    servers.on([&](const JexMsgLCHLDataMsg&) { return book.days; });
    servers.on([&](const JexMsgLCHLGetMsg& ask) {
        return JexMsgLCHLGetMsgAck{take_top_up_day(servers, book, ask.mID), ask.mID};
    });
    servers.on([=](const JexMsgKFKHDataMsg&) { return carnival(); });
    servers.on([&, carnival](const JexMsgKFKHGetMsg& ask) {
        return JexMsgKFKHGetMsgAck{take_carnival_tier(servers, carnival(), ask.mID)};
    });
    servers.on([&](const JexMsgDailyRechargeDataMsg& ask) {
        const int32_t more_days = kTopUpWeek - 1 - day_of_week(account);
        return JexMsgDailyRechargeDataMsgAck{
            .mType = ask.mType,
            .mCount = book.cents_today,
            .mGiftList = tiers_of_today(account, ask.mType),
            .mRebate = book.rebate_with_today(),
            .mEndTime = static_cast<int32_t>(now_seconds()) + daily_reset_in() + more_days * 86'400};
    });
    servers.on([&](const JexMsgDailyRechargeGetMsg& ask) {
        return JexMsgDailyRechargeGetMsgAck{take_daily_tier(servers, ask), ask.mType, ask.mID};
    });
}
