#include "standin/bag.h"

#include <algorithm>

#include "protocol/gained_items.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/item.h"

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
        case GM_OPTYPE_HERO: return add_hero(servers, argument(0), argument(1));
        default: return;
    }
}

/// Opens boxes: all that is in them, or what the player has picked.
JexItemFuncGetMsg use(StandIn& servers, const JexItemFunSendMsg& ask) {
    JexItemFuncGetMsg got{.mUid = ask.mUid, .mRet = 1, .mIsEnd = 1};
    const JXItemCsv* box = get_item_of(ask.mItemId);
    if (!box || ask.mItemNum < 1 || !pay(servers, {{ask.mItemId, ask.mItemNum}}, BACKPACK_FUNCTION_OPT)) return got;
    got.mRet = 0;
    std::vector<ItemCount> things;
    for (const ItemPoolsCsv* entry : box->get_box_contents()) {
        const auto picked = std::ranges::find(ask.mGetItems, entry->mPoolIdx, &CfgCountPair::mCfgID);
        const int32_t times = !box->is_selectfunc_item()      ? ask.mItemNum
                              : picked == ask.mGetItems.end() ? 0
                                                              : picked->mCount;
        if (times == 0) continue;
        const int32_t grade = entry->mRewardPara.empty() ? 1 : entry->mRewardPara[0];
        got.mGetItems.push_back({entry->is_hero_item(), entry->mRewardID, entry->mRewardNum * times, grade});
        if (entry->mRewardKind == POL_ITEM) things.push_back({entry->mRewardID, int64_t{entry->mRewardNum} * times});
        for (int32_t i = 0; entry->is_hero_item() && i < times; ++i) add_hero(servers, entry->mRewardID, grade);
    }
    give(servers, things, BACKPACK_FUNCTION_OPT);
    return got;
}

}  // namespace

void answer_bag(StandIn& servers) {
    const Account& account = servers.account;

    servers.on([&](const JexGMMsg& wish) { obey(servers, wish); });
    servers.on([&](const JexItemFunSendMsg& ask) { return use(servers, ask); });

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
