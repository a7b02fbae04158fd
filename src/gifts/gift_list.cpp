#include "gifts/gift_list.h"

#include <algorithm>
#include <map>

#include "base/owner.h"
#include "base/times.h"
#include "tables/module_rules.h"
#include "tables/red_ids.h"
#include "tables/system_ids.h"

namespace {

constexpr GiftEntry kGifts[] = {
    {GIFT_LCHL, "累充豪礼", G_LCHL_SYS_ID, 604200, 1, 1},
    {GIFT_DPAY, "每日累充", 0, RID_GIFT_700004, 1, 2},
    {GIFT_KFKH, "开服狂欢", G_KFKH_SYS_ID, 604300, 1, 3},
    {GIFT_XSJX, "限时精选", G_XSJX_SYS_ID, 0, 1, 3, false},
    {GIFT_TQLB, "特权订阅", 0, RID_GIFT_604507, 2, 1},
    {GIFT_ZHLB, "终身特权", 0, RID_GIFT_604508, 2, 2},
    {GIFT_XLLB, "限量礼包", G_XLLB_SYS_ID, 604500, 3, 2},
    {GIFT_HYML, "活跃战令", G_MLLB_SYS_ID, RID_GIFT_604600, 4, 2},
    {GIFT_TZLB, "投资计划", G_TZLB_SYS_ID, RID_GIFT_604700, 5, 1},
    {GIFT_JJLB, "成长基金", G_JJLB_SYS_ID, RID_GIFT_604800, 5, 3},
    {GIFT_XSLB, "新手礼包", G_XSLB_SYS_ID, 602140, 6, 2},
};
constexpr GiftEntry kDynamicGifts[] = {
    {GIFT_DTLB + int{DYNAMIC_GIFT_HERO}, "英雄成长礼包", 0, RID_GIFT_604910, 7, 2},
    {GIFT_DTLB + int{DYNAMIC_GIFT_MATERIAL}, "材料礼包", 0, RID_GIFT_604920, 8, 2},
};

struct DynamicGifts {
    std::vector<DynamicActivity> list;
};

bool is_listed(const GiftEntry& gift) {
    return gift.systemID < 1 || (get_modoule_ShowSt(gift.systemID) && !get_modoule_CloseSt(gift.systemID));
}

}  // namespace

std::vector<GiftCard> getAllShowGiftList() {
    std::map<int32_t, std::map<int32_t, const GiftEntry*>> lines;
    for (const GiftEntry& gift : kGifts) {
        if (is_listed(gift)) lines[gift.line].emplace(gift.row, &gift);
    }
    for (const GiftEntry& gift : kDynamicGifts) {
        if (checkIsShowDTGift(gift.id - GIFT_DTLB)) lines[gift.line].emplace(gift.row, &gift);
    }
    std::vector<GiftCard> cards;
    for (const auto& [line, entries] : lines) {
        GiftCard& card = cards.emplace_back();
        for (const auto& [row, gift] : entries) card.push_back(gift);
    }
    return cards;
}

void take_dynamic_gifts(const std::vector<DynamicActivity>& gifts) { session().get<DynamicGifts>().list = gifts; }

bool checkIsShowDTGift(int32_t type) {
    const int64_t now = get_local_time();
    return std::ranges::any_of(session().get<DynamicGifts>().list, [&](const DynamicActivity& gift) {
        return gift.mActType == type && gift.mState != 0 && gift.mStartTime <= now && now <= gift.mEndTime;
    });
}
