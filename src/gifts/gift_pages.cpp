#include "gifts/gift_pages.h"

#include <algorithm>
#include <map>

#include "app/on_message.h"
#include "base/owner.h"
#include "base/times.h"
#include "common/hub/named_ends.h"
#include "common/hub/questions.h"
#include "player/events.h"
#include "protocol/mall.h"
#include "tables/gifts/daily_gift.h"
#include "tables/purchase/chart.h"
#include "tables/purchase/mall.h"

namespace {

using GiftMallPages = std::map<GiftPage, GiftMallPage>;
GiftMallPages& gift_mall_data() { return session().get<GiftMallPages>(); }

/// The player has had this pack once more, on whichever page it is.
void resetGiftMallDataByID(int64_t product) {
    for (auto& [page, packs] : gift_mall_data()) {
        const auto pack = std::ranges::find(packs.mItemList, product, &GiftMallItem::mGiftID);
        if (pack == packs.mItemList.end()) continue;
        ++pack->mUsedTimes;
        events().raise(EVN_GIFT_PAGE, page);
    }
}

/// The selection and the diamonds are the tables' own, and the server may list only what the player has had of them.
void add_unlisted_packs(GiftPage page, std::vector<GiftMallItem>& items) {
    const auto add = [&](int32_t product) {
        if (std::ranges::count(items, product, &GiftMallItem::mGiftID) == 0) items.push_back({product, 0});
    };
    if (page == GIFT_PAGE_CHOICE) {
        for (const GiftCsvDailyRed* pack : get_gift_daily_reward(page)) add(pack->mID);
    }
    if (page == GIFT_PAGE_DIAMOND) {
        for (const MallCsvGiftMall& pack : get_mall_gift_tbl()) add(pack.mID);
        std::ranges::sort(items, {}, &GiftMallItem::mGiftID);  // from the smallest on, whichever he has had
    }
}

std::vector<JexMsgGiftMallMsg> known_pages() {
    std::vector<JexMsgGiftMallMsg> pages;
    for (const auto& [page, packs] : gift_mall_data()) pages.push_back({page});
    return pages;
}

}  // namespace

const GiftMallPage* getGiftMallData(GiftPage page) {
    const auto known = gift_mall_data().find(page);
    return known == gift_mall_data().end() ? nullptr : &known->second;
}

int32_t getMallGiftBuyNum(int32_t product) {
    for (const auto& [page, packs] : gift_mall_data()) {
        const auto pack = std::ranges::find(packs.mItemList, product, &GiftMallItem::mGiftID);
        if (pack != packs.mItemList.end()) return pack->mUsedTimes;
    }
    return 0;
}

std::optional<std::string> get_page_offer(int32_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    const bool bundle = row && !row->mGiftList.empty();
    const GiftCsvDailyRed* pack = get_gift_daily_red(bundle ? row->mGiftList.front() : product);
    const GiftMallPage* page = pack ? getGiftMallData(static_cast<GiftPage>(pack->mType)) : nullptr;
    if (!page) return {};
    const bool listed = std::ranges::count(page->mItemList, pack->mID, &GiftMallItem::mGiftID) > 0;
    return listed && (page->end == 0 || get_local_time() < page->end) ? "on its page" : "";
}

void sendGiftMallDataMsg(GiftPage page) { JexSendMsgToS(JexMsgGiftMallMsg{page}); }

int64_t get_page_end() {
    std::vector<int64_t> ends;
    for (const auto& [page, packs] : gift_mall_data()) ends.push_back(packs.end);
    return end_to_watch(ends);
}

void ask_for_known_pages() {
    for (const JexMsgGiftMallMsg& page : known_pages()) JexSendMsgToS(page);
}

void hear_gift_pages(Node& world) {
    on_message(world, [](const JexMsgGiftMallMsgAck& page) {
        if (page.mRet != 0) return;
        GiftMallPage& known = gift_mall_data()[page.mType];
        known = {named_end(page.mTime, known.end), page.mItemList};
        add_unlisted_packs(page.mType, known.mItemList);
        events().raise(EVN_GIFT_PAGE, page.mType);
    });
    on_message(world, [](const JexMsgGiftMallBuyMsgAck& taken) {
        if (taken.mRet == 0) resetGiftMallDataByID(taken.mGiftID);
    });
    on_message(world, [](const JexMsgMallBuyMsgAck& paid) {
        const MallCsvChart* product = get_mall_chart_data(paid.mGiftId);
        if (!product) return;
        resetGiftMallDataByID(product->mID);
        for (const int32_t member : product->mGiftList) resetGiftMallDataByID(member);
        const GiftCsvDailyRed* member = get_gift_daily_red(number_at(product->mGiftList, 0));
        if (member)
            sendGiftMallDataMsg(static_cast<GiftPage>(member->mType));  // what a bundle held, the server knows best
    });
    keep_known(known_pages, {.on_new_day = true});
}
