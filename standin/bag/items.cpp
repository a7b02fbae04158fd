// The bag's pages, and boxes that the player opens.

#include <algorithm>

#include "protocol/bag.h"
#include "standin/bag.h"
#include "standin/heroes.h"
#include "standin/pages.h"
#include "tables/item.h"

namespace {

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
