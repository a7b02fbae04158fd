#include "gifts/records/packs.h"

#include <algorithm>

#include "base/owner.h"
#include "gifts/gift_pages.h"
#include "gifts/gift_rules.h"
#include "gifts/records/choices.h"
#include "net/packet_mgr.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/plans.h"
#include "tables/purchase/chart.h"

namespace {

struct PickedHero {
    int32_t mrjxGiftSelID = 0;
};

bool checkDailyGiftIsShow(const GiftCsvDailyRed& pack) {
    const bool bound = pack.mShowType == GIFT_BY_STAGE || pack.mShowType == GIFT_BY_LEVEL;
    return !bound || pack.mShowParam <= gift_progress(pack.mShowType);
}

std::optional<Bundle> bundle_of(int32_t product, const std::vector<int32_t>& members) {
    Bundle bundle{product};
    for (const int32_t member : members) {
        if (getDailyGiftNum(member) == 0) return {};
        bundle.full_price += get_gift_price(member);
    }
    return members.empty() ? std::nullopt : std::optional(bundle);
}

std::vector<int32_t> paid_selection_packs() {
    std::vector<int32_t> products;
    for (const GiftCsvDailyRed* pack : get_selection_packs()) {
        if (get_gift_price(pack->mID) > 0) products.push_back(pack->mID);
    }
    return products;
}

}  // namespace

int32_t getDailyGiftNum(int32_t product) {
    const GiftCsvDailyRed* pack = get_gift_daily_red(product);
    return pack ? std::max(pack->mMaxNum - getMallGiftBuyNum(product), 0) : 0;
}

std::vector<const GiftCsvDailyRed*> getDailyGiftShowList(GiftPage page) {
    std::vector<const GiftCsvDailyRed*> shown;
    const GiftMallPage* data = getGiftMallData(page);
    if (!data) return shown;
    for (const GiftMallItem& item : data->mItemList) {
        const GiftCsvDailyRed* pack = get_gift_daily_red(item.mGiftID);
        if (pack && checkDailyGiftIsShow(*pack)) shown.push_back(pack);
    }
    return shown;
}

std::optional<Bundle> get_daily_bundle() {
    const GiftMallPage* data = getGiftMallData(GIFT_PAGE_DAY);
    if (!data || data->mItemList.empty()) return {};
    const bool all = getDailyGiftShowList(GIFT_PAGE_DAY).size() == data->mItemList.size();
    const MallCsvChart* bundle = get_mall_chart_data(all ? kAllDailyPacks : kSomeDailyPacks);
    return bundle ? bundle_of(bundle->mID, bundle->mGiftList) : std::nullopt;
}

std::optional<Bundle> get_selection_bundle() { return bundle_of(ALL_GIFT_ID, paid_selection_packs()); }

void sendGiftMallBuyMsg(GiftPage page, int32_t product, const std::vector<int32_t>& items) {
    JexSendMsgToS(JexMsgGiftMallBuyMsg{page, product, number_at(items, 0), number_at(items, 1), number_at(items, 2),
                                       number_at(items, 3)});
}

int32_t getMRJXGiftSelID() {
    const int32_t picked = session().get<PickedHero>().mrjxGiftSelID;
    return picked > 0 || cfg_gift_mrjx_data().empty() ? picked : cfg_gift_mrjx_data().front().mCfgID;
}

void setMRJXGiftSelID(int32_t hero) { session().get<PickedHero>().mrjxGiftSelID = hero; }

std::vector<const GiftCsvDailyRed*> get_selection_packs() {
    if (!getGiftMallData(GIFT_PAGE_CHOICE)) return {};
    std::vector<const GiftCsvDailyRed*> packs = get_gift_daily_reward(GIFT_PAGE_CHOICE);
    std::ranges::sort(packs, {},
                      [](const auto* pack) { return std::pair(getDailyGiftNum(pack->mID) == 0, pack->mID); });
    return packs;
}

std::vector<ItemCount> get_selection_rewards(const GiftCsvDailyRed& pack) {
    std::vector<ItemCount> rewards = pack.rewards();
    for (const GiftCsvMRJX* extra : get_gift_mrjx(getMRJXGiftSelID())) {
        if (extra->mGiftID == pack.mID && extra->mItemNum > 0) rewards.push_back({extra->mItemID, extra->mItemNum});
    }
    std::erase_if(rewards, [](const ItemCount& reward) { return reward.mCfgID <= 0; });
    return rewards;
}

std::vector<int32_t> get_selection_items(const GiftCsvDailyRed& pack) {
    std::vector<int32_t> items;
    for (const ItemCount& reward : get_selection_rewards(pack)) items.push_back(reward.mCfgID);
    return items;
}

std::string get_selection_bundle_text() {
    std::vector<int32_t> all;
    for (const int32_t product : paid_selection_packs()) {
        all.push_back(product);
        for (const int32_t item : get_selection_items(*get_gift_daily_red(product))) all.push_back(item);
    }
    return join_ids(all) + "|";
}
