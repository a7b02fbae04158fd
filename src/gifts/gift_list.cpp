#include "gifts/gift_list.h"

#include <map>

#include "base/game_text.h"
#include "common/hub/calendar.h"
#include "common/hub/tab_scene.h"
#include "gifts/gift_rules.h"
#include "gifts/records/dynamic_gifts.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"

namespace {

constexpr GiftEntry kGifts[] = {
    {GIFT_LCHL, 2103, "累充豪礼", G_LCHL_SYS_ID, RID_GIFT_604200, 1, 1},
    {GIFT_DPAY, 0, "每日累充", 0, RID_GIFT_700004, 1, 2},
    {GIFT_KFKH, 2104, "开服狂欢", G_KFKH_SYS_ID, RID_GIFT_604300, 1, 3},
    {GIFT_XSJX, 2105, "限时精选", G_XSJX_SYS_ID, 0, 1, 3, false},
    {GIFT_TQLB, 0, "特权礼包", 0, RID_GIFT_604507, 2, 1},
    {GIFT_ZHLB, 0, "终身礼包", 0, RID_GIFT_604508, 2, 2},
    {GIFT_XLLB, 2106, "限量礼包", G_XLLB_SYS_ID, RID_GIFT_604500, 3, 2},
    {GIFT_HYML, 2290, "活跃战令", G_MLLB_SYS_ID, RID_GIFT_604600, 4, 2},
    {GIFT_TZLB, 2291, "投资", G_TZLB_SYS_ID, RID_GIFT_604700, 5, 1},
    {GIFT_JJLB, 2107, "基金礼包", G_JJLB_SYS_ID, RID_GIFT_604800, 5, 3},
    {GIFT_XSLB, 2289, "新手礼包", G_XSLB_SYS_ID, RID_ACT_602140, 6, 2},
};
constexpr GiftEntry kDynamicGifts[] = {
    {GIFT_DTLB + int{DYNAMIC_GIFT_HERO}, 2109, "成长礼包", 0, RID_GIFT_604910, 7, 2},
    {GIFT_DTLB + int{DYNAMIC_GIFT_MATERIAL}, 2110, "材料礼包", 0, RID_GIFT_604920, 8, 2},
};

bool is_listed(const GiftEntry& gift) {
    if (gift.id == GIFT_XSLB && !is_in_its_time(gift.systemID)) return false;
    return gift.systemID < 1 || checkIsShowGift(gift.systemID);
}

}  // namespace

std::string GiftEntry::title() const { return text > 0 ? get_game_text(text, name) : name; }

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

void gotoGiftMall() { switch_bottom_button("guildBTN"); }
