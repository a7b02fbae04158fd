#include "gifts/records/reds.h"

#include <algorithm>

#include "common/hub/once_red.h"
#include "gifts/gift_list.h"
#include "gifts/gift_pages.h"
#include "gifts/menu_news.h"
#include "gifts/pass_card.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/records/offers.h"
#include "gifts/records/packs.h"
#include "gifts/records/plans.h"
#include "gifts/records/top_ups.h"
#include "player/events.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/ids.h"
#include "tables/hall/ids.h"
#include "tables/purchase/chart.h"

namespace {

bool is_first_daily_pack_left() {
    const GiftMallPage* page = getGiftMallData(GIFT_PAGE_DAY);
    return page && !page->mItemList.empty() && getDailyGiftNum(page->mItemList.front().mGiftID) > 0;
}

bool is_free_selection_left() {
    const GiftMallPage* page = getGiftMallData(GIFT_PAGE_CHOICE);
    if (!page) return false;
    const auto free = std::ranges::find_if(page->mItemList, [](const GiftMallItem& item) {
        return get_gift_daily_red(item.mGiftID) && get_gift_price(item.mGiftID) == 0;
    });
    return free != page->mItemList.end() && getDailyGiftNum(free->mGiftID) > 0;
}

void add_pack_reds() {
    add_red_rule({.id = RID_GIFT_604501, .lit = is_first_daily_pack_left});
    add_red_rule({.id = RID_GIFT_604100, .lit = is_free_selection_left});
    refresh_reds_on(EVN_GIFT_PAGE, {RID_GIFT_604501, RID_GIFT_604100});
    for (const int32_t red : {RID_GIFT_604502, RID_GIFT_604503, RID_GIFT_604506, RID_GIFT_604507, RID_GIFT_604508})
        add_red_rule({.id = red, .lit = [red] { return is_once_red(red); }});

    add_red_rule({.id = RID_GIFT_604400,
                  .lit = [] { return getBlindBoxGiftData() && getBlindBoxGiftData()->itemList.empty(); }});
    refresh_reds_on(EVN_BLIND_BOX, {RID_GIFT_604400});
}

void add_top_up_reds() {
    add_red_rule(
        {.id = RID_GIFT_604200, .lit = [] { return getLCHLGiftData() && getLCHLGiftData()->something_waits(); }});
    add_red_rule(
        {.id = RID_GIFT_604300, .lit = [] { return getKFKHGiftData() && getKFKHGiftData()->something_waits(); }});
    add_red_rule({.id = RID_LEFT_601070,
                  .lit = [] { return getDailyRechargeData() && getDailyRechargeData()->something_waits(); }});
    add_red_rule({.id = RID_GIFT_700004, .lit = is_daily_pay_red});
    refresh_reds_on(EVN_TOP_UPS, {RID_GIFT_604200, RID_GIFT_604300, RID_LEFT_601070, RID_GIFT_700004});
    refresh_reds_on(EVN_TOP_UP_TAKEN, {RID_GIFT_604200});
}

void add_plan_reds() {
    add_red_rule({.id = RID_GIFT, .lit = has_paid_reward_waiting});
    add_red_rule({.id = RID_GIFT_604800, .lit = is_fund_calling});
    refresh_reds_on(EVN_FUND, {RID_GIFT_604800, RID_GIFT});
    refresh_reds_on(MAIN_STATE_UPDATE, {RID_GIFT_604800, RID_GIFT});
    refresh_reds_on(LEVEL_CHANGE, {RID_GIFT_604800, RID_GIFT});

    add_red_rule({.id = RID_GIFT_604701,
                  .keys =
                      [] {
                          return RedKeys{1, 2};
                      },
                  .lit = [](int64_t plan) { return is_investment_calling(static_cast<int32_t>(plan)); }});
    refresh_reds_on(EVN_INVESTMENT, {RID_GIFT_604701, RID_GIFT});

    add_red_rule(
        {.id = RID_GIFT_604600, .lit = [] { return getPassCardData() && getPassCardData()->first_to_claim(); }});
    refresh_reds_on(EVN_PASS_CARD, {RID_GIFT_604600});
}

void add_menu_gift_reds() {
    add_red_rule(
        {.id = RID_LEFT_601030, .lit = [] { return menu_news().ten_draws && menu_news().ten_draws->mSelectID <= 0; }});
    add_red_rule({.id = RID_LEFT_601040, .lit = is_online_gift_ready});
    refresh_reds_on(EVN_MENU_GIFT, {RID_LEFT_601030, RID_LEFT_601040});
}

RedKeys growth_action_ids() {
    RedKeys ids;
    for (const DynamicActivity& action : getDynamicGiftList(DYNAMIC_GIFT_HERO)) ids.push_back(action.mActID);
    return ids;
}

bool has_free_growth_gift(int64_t id) {
    const DynamicActivity* action = getDynamicGiftByID(static_cast<int32_t>(id));
    return action && has_free_dynamic_gift(*action);
}

bool has_free_materials() {
    return std::ranges::any_of(getDynamicGiftList(DYNAMIC_GIFT_MATERIAL), has_free_dynamic_gift);
}

void add_dynamic_gift_reds() {
    add_red_rule(
        {.id = RID_GIFT_604911, .keys = growth_action_ids, .lit = has_free_growth_gift, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_GIFT_604920, .lit = has_free_materials, .built = RedBuilt::OnRefresh});
    refresh_reds_on(EVN_DYNAMIC_GIFTS, {RID_GIFT_604911, RID_GIFT_604920});
    refresh_reds_on(EVN_GIFT_LIST, {RID_GIFT_604911, RID_GIFT_604920});
}

}  // namespace

void add_gift_shop_reds() {
    add_pack_reds();
    add_top_up_reds();
    add_plan_reds();
    add_menu_gift_reds();
    add_dynamic_gift_reds();
}
