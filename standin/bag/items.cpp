// The bag's pages, and boxes that the player opens.

#include <algorithm>

#include "protocol/bag.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/pages.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/trinket.h"
#include "tables/unit.h"

namespace {

/// What is in a box: all of it, or what the player has picked.
std::vector<FuncItemGain> contents_of(const JXItemCsv& box, const JexItemFunSendMsg& ask) {
    std::vector<FuncItemGain> gains;
    for (const ItemPoolsCsv* entry : box.get_box_contents()) {
        const auto picked = std::ranges::find(ask.mGetItems, entry->mPoolIdx, &CfgCountPair::mCfgID);
        const int32_t times = !box.is_selectfunc_item()       ? ask.mItemNum
                              : picked == ask.mGetItems.end() ? 0
                                                              : picked->mCount;
        const int64_t count = std::min<int64_t>(int64_t{entry->mRewardNum} * times, INT32_MAX);
        const int32_t grade = entry->mRewardPara.empty() ? 1 : entry->mRewardPara[0];
        if (count > 0) gains.push_back({entry->is_hero_item(), entry->mRewardID, static_cast<int32_t>(count), grade});
    }
    return gains;
}

std::vector<FuncItemGain> heroes_of(const JXItemCsv& fragment, int32_t count) {
    const JXUnitDT* unit = get_unit_data(fragment.get_frag_unit());
    if (!unit || fragment.mItemTagNum < 1 || count % fragment.mItemTagNum != 0) return {};
    return {{1, unit->mUnitID, count / fragment.mItemTagNum, unit->mMaxGrade > OMAX_NORMAL ? HGID_4 : HGID_3}};
}

Refusal check_use(const Account& account, const JXItemCsv& item, const JexItemFunSendMsg& ask,
                  const std::vector<FuncItemGain>& gains) {
    int64_t picked = 0, heroes = 0;
    for (const CfgCountPair& pick : ask.mGetItems) picked += std::max(pick.mCount, 0);
    for (const FuncItemGain& gain : gains) heroes += gain.isHero ? gain.mCount : 0;
    if (gains.empty() || (item.is_selectfunc_item() && picked != ask.mItemNum)) return REFUSED;
    return heroes > 0 && std::ssize(account.heroes) + heroes > account.hero_room ? HERO_BAG_IS_FULL : GRANTED;
}

JexItemFuncGetMsg use(StandIn& servers, const JexItemFunSendMsg& ask) {
    JexItemFuncGetMsg got{.mUid = ask.mUid, .mRet = REFUSED, .mIsEnd = 1};
    const JXItemCsv* item = get_item_of(ask.mItemId);
    if (!item || ask.mItemNum < 1) return got;
    const auto gains = item->is_hero_frag() ? heroes_of(*item, ask.mItemNum) : contents_of(*item, ask);
    if ((got.mRet = check_use(servers.account, *item, ask, gains))) return got;
    if ((got.mRet = take_price(servers, {{ask.mItemId, ask.mItemNum}}, BACKPACK_FUNCTION_OPT))) return got;
    hand_out(servers, got.mGetItems = gains, BACKPACK_FUNCTION_OPT);
    did(servers, Deed::ItemUsed, ask.mItemNum, ask.mItemId);
    return got;
}

Refusal decompose_accessories(StandIn& servers, const std::vector<CfgCountPair>& accessories) {
    std::vector<ItemCount> taken, yield;
    for (const auto& [item, count] : accessories) {
        const JXItemCsv* row = get_item_of(item);
        const TrinketCsv* trinket = row && row->is_item_kind(IKND_SUB) ? get_trinket_data(row->mItemLv) : nullptr;
        if (!trinket || count < 1) return REFUSED;
        taken.push_back({item, count});
        for (const auto& [gain, each] : trinket->getDpItems()) yield.push_back({gain, each * count});
    }
    if (const Refusal why = taken.empty() ? REFUSED : take_price(servers, taken, BACKPACK_OPT)) return why;
    give(servers, yield, BACKPACK_OPT);
    return GRANTED;
}

/// A few of each box, and fragments of which some make a hero.
void sort_out_boxes(Account& account) {
    for (auto& [id, count] : account.items) {
        const JXItemCsv* row = get_item_of(id);
        if (!row || !row->is_item_kind(IKND_FUNC)) continue;
        count = row->is_Frag() ? 3 + id * 7 % 31 : row->is_mul_item() ? 1 : 5;
    }
}

}  // namespace

void answer_bag(StandIn& servers) {
    const Account& account = servers.account;

    servers.for_veteran([&] { sort_out_boxes(servers.account); });
    servers.on([&](const JexItemFunSendMsg& ask) { return use(servers, ask); });
    servers.on([&](const JexSPITEMMsg& ask) {
        const Refusal why = ask.mOptType == DECOM_JEWELTY ? decompose_accessories(servers, ask.mItems) : REFUSED;
        return JexSPITEMBackMsg{ask.mUid, ask.mOptType, why};
    });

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
