#include "standin/bag.h"

#include <algorithm>

#include "protocol/bag.h"
#include "standin/deeds.h"
#include "standin/heroes.h"
#include "tables/gem.h"
#include "tables/item_kinds.h"
#include "tables/item_sum.h"

namespace {

/// Gems have a bag of their own, in which each is a thing by itself; only what they are merged from lies in stacks.
GainedItemRecord add_gems(StandIn& servers, const GemCsv& gem, int32_t count) {
    std::vector<NetGem>& gems = servers.account.gems;
    const auto add = [&](int64_t many) {
        return gems.insert(
            gems.end(),
            {.mCfgID = gem.mDmdID, .mDbID = ++servers.account.next_id, .mCount = many, .mDmDLv = 1, .mGrade = 1});
    };
    SCRefDmd added;
    if (gem.is_real_dmd()) {
        for (int32_t made = 0; made < count; ++made) added.mDmds.push_back(*add(1));
    } else {
        auto stack = std::ranges::find(gems, gem.mDmdID, &NetGem::mCfgID);
        if (stack == gems.end()) stack = add(0);
        stack->mCount += count;
        added.mDmds.push_back(*stack);
    }
    servers.push(added);
    return {.mGained = GAINED_GEM, .mCfgID = gem.mDmdID, .mCount = count, .mDmDLv = 1, .mGrade = 1};
}

}  // namespace

void change_item(StandIn& servers, int32_t item, int32_t by, int32_t way) {
    auto& items = servers.account.items;
    const int64_t held = std::max<int64_t>(items[item] + by, 0);
    if ((items[item] = held) == 0) items.erase(item);
    servers.push(
        JxUpdateBagInfoMsgAck{.mUid = servers.account.role_id,
                              .mUpdateItems = {{.mItemId = item, .mUpdateNum = by, .mItemNum = held, .mGetWay = way}}});
    if (by > 0) did(servers, Deed::ItemGained, by, item);
}

int64_t count_held(const Account& account, int32_t item) {
    const auto held = account.items.find(item);
    return held == account.items.end() ? 0 : held->second;
}

Refusal check_price(const Account& account, const std::vector<ItemCount>& price) {
    std::map<int32_t, int64_t> sum;  // a price may name an item twice
    for (const auto& [item, count] : price) {
        if (count < 0) return REFUSED;
        if ((sum[item] += count) <= count_held(account, item)) continue;
        return item == ITM_MY_GOLD ? TOO_LITTLE_GOLD : item == ITM_MY_GEMS ? TOO_FEW_GEMS : TOO_FEW_ITEMS;
    }
    return GRANTED;
}

Refusal take_price(StandIn& servers, const std::vector<ItemCount>& price, int32_t way) {
    if (const Refusal why = check_price(servers.account, price)) return why;
    const bool costs = std::ranges::any_of(price, [](const ItemCount& part) { return part.mCount > 0; });
    if (costs && servers.trouble.dearer) return PRICE_HAS_CHANGED;
    for (const auto& [item, count] : price) {
        if (count == 0) continue;
        change_item(servers, item, -static_cast<int32_t>(count), way);
        did(servers, Deed::ItemSpent, count, item);
    }
    return GRANTED;
}

bool pay(StandIn& servers, const std::vector<ItemCount>& price, int32_t way) {
    return take_price(servers, price, way) == GRANTED;
}

GainedItemRecord hand_over(StandIn& servers, const ItemCount& item, int32_t way) {
    const auto count = static_cast<int32_t>(item.mCount);
    if (const GemCsv* gem = get_dmd_cfg(item.mCfgID)) return add_gems(servers, *gem, count);
    change_item(servers, item.mCfgID, count, way);
    return {.mGained = GAINED_ITEM, .mCfgID = item.mCfgID, .mCount = count};
}

void give(StandIn& servers, const std::vector<ItemCount>& items, int32_t way) {
    if (items.empty()) return;
    JexMsgCommonItemGet shown{.mItemGetWay = way};
    for (const ItemCount& item : sum_up(items)) shown.mRewards.push_back(hand_over(servers, item, way));
    servers.push(shown);
}

void hand_out(StandIn& servers, const std::vector<FuncItemGain>& gains, int32_t way) {
    JexMsgCommonItemGet shown{.mItemGetWay = way};
    for (const auto& [is_hero, id, count, grade] : gains) {
        if (!is_hero) {
            shown.mRewards.push_back(hand_over(servers, {id, count}, way));
            continue;
        }
        for (int32_t i = 0; i < count; ++i) add_hero(servers, id, grade);
        shown.mRewards.push_back(
            {.mGained = GAINED_HERO, .mCfgID = id, .mCount = count, .mColor = grade, .mHeroLv = 1});
    }
    if (!gains.empty()) servers.push(shown);
}
