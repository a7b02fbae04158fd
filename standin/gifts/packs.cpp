// Packs of the day, the week and the month, and diamonds.

#include <algorithm>

#include "protocol/gift.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/gifts/gifts.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/gifts/daily_gift.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/mall.h"

namespace {

constexpr int64_t kDaysOfPackMonth = 30;

struct PacksHad {
    std::map<int32_t, int32_t> times;  // by product
};

/// Months are counted from the day on which the server opened.
int64_t day_of_pack_month(const Account& account) { return (day_of_server(account) - 1) % kDaysOfPackMonth; }

int32_t page_renews_in(const Account& account, GiftPage page) {
    if (page == GIFT_PAGE_DIAMOND) return 0;
    if (page == GIFT_PAGE_WEEK) return weekly_reset_in();
    const int64_t more_days = page == GIFT_PAGE_MONTH ? kDaysOfPackMonth - 1 - day_of_pack_month(account) : 0;
    return daily_reset_in() + static_cast<int32_t>(more_days * 86'400);
}

void renew_page(Account& account, GiftPage page) {
    for (const GiftCsvDailyRed* pack : get_gift_daily_reward(page)) account.of<PacksHad>().times.erase(pack->mID);
}

/// Of the selection, only what the player has had.
JexMsgGiftMallMsgAck page_of_packs(Account& account, GiftPage page) {
    auto& times = account.of<PacksHad>().times;
    JexMsgGiftMallMsgAck reply{.mType = page, .mTime = page_renews_in(account, page)};
    for (const GiftCsvDailyRed* pack : get_gift_daily_reward(page)) {
        if (page != GIFT_PAGE_CHOICE || times[pack->mID] > 0) reply.mItemList.push_back({pack->mID, times[pack->mID]});
    }
    if (page != GIFT_PAGE_DIAMOND) return reply;
    for (const MallCsvGiftMall& pack : get_mall_gift_tbl()) reply.mItemList.push_back({pack.mID, times[pack.mID]});
    return reply;
}

/// In the daily selection, the item behind the pack's own tells which hero the player has picked.
std::vector<ItemCount> contents_of(const GiftCsvDailyRed& pack, const std::vector<int32_t>& chosen) {
    std::vector<ItemCount> rewards = pack.rewards(chosen);
    const auto extra = std::ranges::find_if(cfg_gift_mrjx_data(), [&](const GiftCsvMRJX& row) {
        return row.mGiftID == pack.mID && row.mItemID == number_at(chosen, pack.mReward.size());
    });
    if (extra != cfg_gift_mrjx_data().end()) rewards.push_back({extra->mItemID, extra->mItemNum});
    return rewards;
}

Refusal take_free_pack(StandIn& servers, const JexMsgGiftMallBuyMsg& ask) {
    const GiftCsvDailyRed* pack = get_gift_daily_red(ask.mGiftID);
    if (!pack || get_gift_price(pack->mID) > 0) return REFUSED;
    int32_t& times = servers.account.of<PacksHad>().times[pack->mID];
    if (times >= pack->mMaxNum) return ALREADY_TAKEN;
    ++times;
    give(servers, contents_of(*pack, {ask.mRewardID1, ask.mRewardID2, ask.mRewardID3, ask.mRewardID4}),
         TASK_GIFTMALL_FREE);
    did(servers, Deed::GiftTaken);
    return GRANTED;
}

/// The items that an order names for one of its packs. A bundle's names each pack before its items.
std::vector<int32_t> chosen_for(int32_t pack, const Payment& paid) {
    const std::vector<int32_t> all = chosen_items(paid);
    if (pack == paid.product) return all;
    const auto own = std::ranges::find(all, pack);
    if (own == all.end()) return {};
    const auto& members = get_mall_chart_data(paid.product)->mGiftList;
    return {own + 1, std::find_first_of(own + 1, all.end(), members.begin(), members.end())};
}

/// A pack, or all those of a bundle. What is paid for is delivered, also beyond the limit.
bool deliver_packs(StandIn& servers, const Payment& paid) {
    const MallCsvChart* product = get_mall_chart_data(paid.product);
    if (!product) return false;
    std::vector<ItemCount> rewards;
    for (const int32_t id : product->mGiftList.empty() ? std::vector{product->mID} : product->mGiftList) {
        const GiftCsvDailyRed* pack = get_gift_daily_red(id);
        if (!pack) continue;
        ++servers.account.of<PacksHad>().times[id];
        for (const ItemCount& reward : contents_of(*pack, chosen_for(id, paid))) rewards.push_back(reward);
    }
    give(servers, rewards, TASK_GIFTMALL_PAID);
    return !rewards.empty();
}

/// Twice as many the first time.
bool deliver_diamonds(StandIn& servers, const Payment& paid) {
    const MallCsvGiftMall* pack = get_giftmall_data(static_cast<int32_t>(paid.product));
    if (!pack) return false;
    std::vector<ItemCount> rewards = pack->mReward;
    if (++servers.account.of<PacksHad>().times[pack->mID] == 1 && !rewards.empty()) rewards.front().mCount *= 2;
    give(servers, rewards, TASK_GIFTMALL_PAID);
    return true;
}

}  // namespace

void answer_packs(StandIn& servers) {
    Account& account = servers.account;

    on_new_week(servers, [&] { renew_page(account, GIFT_PAGE_WEEK); });
    on_new_day(servers, [&] {
        for (const GiftPage page : {GIFT_PAGE_DAY, GIFT_PAGE_CHOICE, GIFT_PAGE_MATERIAL}) renew_page(account, page);
        if (day_of_pack_month(account) == 0) renew_page(account, GIFT_PAGE_MONTH);
    });
    sell(servers, [&](const Payment& paid) { return deliver_packs(servers, paid) || deliver_diamonds(servers, paid); });
    servers.on([&](const JexMsgGiftMallMsg& ask) { return page_of_packs(account, ask.mType); });
    servers.on([&](const JexMsgGiftMallBuyMsg& ask) {
        return JexMsgGiftMallBuyMsgAck{take_free_pack(servers, ask), ask.mType, ask.mGiftID};
    });
}
