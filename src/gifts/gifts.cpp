#include "gifts/gifts.h"

#include "base/times.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/popups/multiple_gift.h"
#include "gifts/daily_deals.h"
#include "gifts/gift_pages.h"
#include "gifts/gift_rules.h"
#include "gifts/menu_news.h"
#include "gifts/month_cards.h"
#include "gifts/pass_card.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/records/offers.h"
#include "gifts/records/plans.h"
#include "gifts/records/reds.h"
#include "gifts/records/top_ups.h"
#include "gifts/shop_tab.h"
#include "gifts/welfare/welfare.h"
#include "gifts/windows.h"
#include "purchase/offers.h"
#include "tables/activity/ids.h"
#include "tables/gifts/ids.h"

namespace {

constexpr std::pair<int32_t, void (*)()> kGiftWindows[] = {
    {G_LCHL_SYS_ID, createLCHLGiftView},     {G_KFKH_SYS_ID, createKFKHGiftView},
    {G_XSJX_SYS_ID, createXSJXGiftView},     {G_MHLB_SYS_ID, createBlindBoxGiftView},
    {G_JJLB_SYS_ID, createFundGiftView},     {G_TZLB_SYS_ID, createTouZiGiftView},
    {G_MLLB_SYS_ID, createHuoyueMilingView}, {G_MRCZ_SYS_ID, createDailyChargeView},
    {G_SLZX_SYS_ID, createSLZXGiftView},     {G_ZSJL_SYS_ID, createOnlineGiftView},
    {SID_MAll_ZS, createZuanShiGiftView},    {SID_DAILY_BUY, create_view_daily_buy},
    {ACT_PAYFAN_ID, create_pay_fan_view},
};

void add_gift_shop() {
    MainCtrl& hub = get_main_ctrl();
    for (const auto& [system, create] : kGiftWindows) hub.add(system, [create](const OpenRequest&) { create(); });
    for (const int32_t packs : {G_XLLB_SYS_ID, G_XLMR_SYS_ID})
        hub.add(packs, [](const OpenRequest&) { createDailyGiftView(); });
    hub.add(SID_SXLB, [](const OpenRequest& request) { createLimitTimeGiftView(request.page > 0); });
    hub.add(G_DTLB_SYS_ID, [](const OpenRequest& request) {
        createDynamicGiftView(request.page == DYNAMIC_GIFT_MATERIAL ? DYNAMIC_GIFT_MATERIAL : DYNAMIC_GIFT_HERO);
    });
    for (const auto hear : {hear_top_ups, hear_plans, hear_offers, hear_dynamic_gifts, ask_for_dots_of_opened_gifts})
        on_game_world(hear);
    set_act_time(ACT_PAYFAN_ID, [] { return TimeWindow{get_local_time(), getPayFanEndTime()}; });
    MUL_ITEM_RED_STATE.answer(getMulItemRedState);
    add_gift_shop_reds();
}

}  // namespace

void add_gifts() {
    tell_offers({get_pass_offer, sendPassCardDataMsg, get_pass_end});
    tell_offers({get_deal_offer, [] { JexSendMsgToS(MsgCSDayBUY{}); }, [] { return daily_deals().end; }});
    tell_offers({get_page_offer, ask_for_known_pages, get_page_end});
    tell_offers({get_limited_offer, [] { ask_menu_news(SID_SXLB); }});
    tell_offers({get_dynamic_offer, sendDynamicGiftListMsg, get_dynamic_end});
    tell_offers({get_blind_offer, sendBlindBoxDataMsg, get_blind_end});
    add_gift_shop();
    add_tab_scene("guildBTN", [] { return make_node<ScnMall>(); });
    hear_in_world(hear_menu_news);
    on_game_world(hear_daily_deals);
    on_game_world(hear_gift_pages);
    on_game_world(hear_month_cards);
    on_game_world(hear_pass_card);
    add_welfare();
}
