#include "standin/bag.h"

#include <algorithm>

#include "protocol/gained_items.h"
#include "protocol/hero_change.h"
#include "standin/pages.h"

void change_item(StandIn& servers, int32_t item, int32_t by, int32_t way) {
    auto& items = servers.account.items;
    const int64_t held = std::max<int64_t>(items[item] + by, 0);
    if ((items[item] = held) == 0) items.erase(item);
    servers.push(
        JxUpdateBagInfoMsgAck{.mUid = servers.account.role_id,
                              .mUpdateItems = {{.mItemId = item, .mUpdateNum = by, .mItemNum = held, .mGetWay = way}}});
}

bool pay(StandIn& servers, const std::vector<ItemCount>& costs, int32_t way) {
    const auto& items = servers.account.items;
    const bool enough = std::ranges::all_of(costs, [&](const ItemCount& cost) {
        const auto held = items.find(cost.mCfgID);
        return cost.mCount <= (held == items.end() ? 0 : held->second);
    });
    if (!enough) return false;
    for (const ItemCount& cost : costs) change_item(servers, cost.mCfgID, -static_cast<int32_t>(cost.mCount), way);
    return true;
}

void give(StandIn& servers, const std::vector<ItemCount>& items, int32_t way) {
    if (items.empty()) return;
    JexMsgCommonItemGet shown{.mItemGetWay = way};
    for (const ItemCount& item : items) {
        const auto count = static_cast<int32_t>(item.mCount);
        change_item(servers, item.mCfgID, count, way);
        shown.mRewards.push_back({.mGained = GAINED_ITEM, .mCfgID = item.mCfgID, .mCount = count});
    }
    servers.push(shown);
}

namespace {

/// What developers ask for while they try things out.
void obey(StandIn& servers, const JexGMMsg& wish) {
    const auto argument = [&](size_t i) { return i < wish.mParas.size() ? wish.mParas[i] : 0; };
    Account& account = servers.account;
    switch (wish.mEntityType) {
        case GM_OPTYPE_ITEM: return change_item(servers, argument(0), argument(1), GM_OPT);
        case GM_OPTYPE_MAIN: account.main_stage = argument(0); return;
        case GM_OPTYPE_HERO: {
            const HeroBagRecord& hero = account.heroes.emplace_back(HeroBagRecord{
                .mLogicId = ++account.next_id, .mHeroLv = 1, .mColor = argument(1), .mHeroId = argument(0)});
            const HeroAdded added{hero.mHeroId, hero.mColor, hero.mHeroLv};
            return servers.push(JexMsgHeroUpdate{account.role_id, hero.mLogicId, HERO_PRO_ADD, added});
        }
        default: return;
    }
}

}  // namespace

void answer_bag(StandIn& servers) {
    const Account& account = servers.account;

    servers.on([&](const JexGMMsg& wish) { obey(servers, wish); });

    servers.on([&](const JxGetBagMsg& ask) {
        std::vector<JxGetBagItem> items;
        for (const auto& [id, count] : account.items) items.push_back({.mItemId = id, .mComposNum = count});
        int32_t page = 0;
        in_pages(items, 500, [&](std::vector<JxGetBagItem> some, bool last) {
            servers.push(JxGetBagMsgAck{ask.mUid, std::move(some), page++, last});
        });
    });
    servers.on([&](const JexRelicInit&) {
        in_pages(account.relics, 500, [&](auto some, bool last) { servers.push(JexRelicGet{std::move(some), last}); });
    });
    servers.on([&](const JexArtifactInit&) {
        in_pages(account.artifacts, 200, [&](auto some, bool last) {
            servers.push(JexArtifactGet{std::move(some), last});
        });
    });
}
