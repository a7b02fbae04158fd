#include "standin/battle/idle.h"

#include "protocol/idle_reward.h"
#include "standin/activity/membership.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/purchase/vip.h"
#include "standin/resets.h"
#include "tables/player_tables.h"

namespace {

constexpr int32_t kFastIdles = 4;  // a day, without privileges
constexpr int32_t kMembersFastIdles = 2, kMembersGoldPercent = 20, kMembersHours = 4;
constexpr std::pair<int32_t, int32_t> kFinds[] = {
    {ITM_MY_GEMS, 48}, {ITM_MY_STAR, 96}, {102003, 24}, {102005, 24}};  // items, and so many a day

GJMsgSCGet idle(Account& account) {
    int64_t& since = account.of<Idling>().since;
    if (since < 0) since = now_seconds() - (account.newcomer ? 0 : 3 * 3'600);
    const int32_t stage = account.main_stage;
    const bool member = is_member(account);
    const int32_t gold = 100 + vip_privilege_of(account, VIP_IDLE_GOLD) + (member ? kMembersGoldPercent : 0);
    const int32_t hero_exp = 100 + vip_privilege_of(account, VIP_IDLE_HERO_EXP);
    GJMsgSCGet now{.mCoinDay = 1440 * ((40 + 4 * stage) * gold / 100),
                   .mHeroExDay = 1440 * ((20 + 2 * stage) * hero_exp / 100),
                   .mExDay = 1440 * 5};
    now.mMaxTime += 3'600 * (vip_privilege_of(account, VIP_IDLE_HOURS) + (member ? kMembersHours : 0));
    now.mGjTime = std::min(static_cast<int32_t>(now_seconds() - since), now.mMaxTime);
    // Each thing comes at its own times, or whoever empties the chest before them would never get it.
    const auto come_by = [](int32_t a_day, int64_t time) { return a_day * time / kIdleDay; };
    const auto gathered = [&](int32_t a_day) {
        return static_cast<int32_t>(come_by(a_day, since + now.mGjTime) - come_by(a_day, since));
    };
    now.mItems = {{ITM_MY_GOLD, gathered(now.mCoinDay)},
                  {ITM_MY_TRAVEL, gathered(now.mHeroExDay)},
                  {ITM_MY_EXP, gathered(now.mExDay)}};
    for (const auto& [item, a_day] : kFinds) now.mItems.push_back({item, gathered(a_day)});
    std::erase_if(now.mItems, [](const CfgCountPair& item) { return item.mCount <= 0; });
    return now;
}

/// A member's come first, and cost what the day's first one does: nothing.
FastMsgSCResu fast_idles(const Account& account) {
    const int32_t free = is_member(account) ? kMembersFastIdles : 0;
    const int32_t most = kFastIdles + vip_privilege_of(account, VIP_FAST_IDLES) + free;
    return {std::max(most - account.of<Idling>().fast_today, 0), most, free};
}

}  // namespace

void answer_idling(StandIn& servers) {
    Account& account = servers.account;
    Idling& idling = account.of<Idling>();

    on_new_day(servers, [&] { idling.fast_today = 0; });
    servers.on([&](const GJMsgCSGet&) { return idle(account); });
    servers.on([&](const GJMsgCSPick&) {
        const GJMsgSCGet gathered = idle(account);
        if (gathered.mItems.empty()) return GJMsgSCPick{.mCode = 1};
        for (const CfgCountPair& item : gathered.mItems) change_item(servers, item.mCfgID, item.mCount);
        idling.since = now_seconds();
        did(servers, Deed::IdleTaken);
        return GJMsgSCPick{};
    });

    servers.on([&](const FastMsgCSReq&) { return fast_idles(account); });
    servers.on([&](const FastMsgCSUseReq&) {
        const auto [left, most, free] = fast_idles(account);
        const FastGuajiCsv* price = get_fast_guaji(std::max(idling.fast_today + 1 - free, 1));
        if (left <= 0 || !price || !pay(servers, price->getCost())) return FastMsgSCUseResu{1, left, most, free};
        ++idling.fast_today;
        did(servers, Deed::FastIdle);
        const GJMsgSCGet now = idle(account);
        std::vector<ItemCount> two_hours = {{ITM_MY_GOLD, now.mCoinDay / 12}, {ITM_MY_TRAVEL, now.mHeroExDay / 12}};
        for (const auto& [item, a_day] : kFinds) {
            if (item != ITM_MY_GEMS) two_hours.push_back({item, a_day / 12});  // those pay for it
        }
        give(servers, two_hours, TASK_TOUCHED);
        return FastMsgSCUseResu{0, left - 1, most, free};
    });
}
