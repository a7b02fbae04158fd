// The gift shop's windows.

#include "base/times.h"
#include "common/hub/hub.h"
#include "common/hub/server_day.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/records/offers.h"
#include "gifts/windows.h"
#include "net/packet_mgr.h"
#include "protocol/server_opening.h"
#include "standin/server.h"
#include "standin/till.h"
#include "tables/gifts/ids.h"
#include "tools/tours/tour.h"

namespace {

void pay_and_go_on(int32_t product) {
    pay_for(stand_in(), {product});
    close_rewards();
}

void open_dynamic_gifts(DynamicGiftType type) {
    sendDynamicGiftListMsg();
    pass(0.5);
    createDynamicGiftView(type);
}

/// So many days ago; a server that has been young stays as old as it has become.
void open_server_lately(int32_t days) {
    int32_t& opened = stand_in().account.server_opened;
    if (opened != Account().server_opened) return;
    opened = static_cast<int32_t>(get_server_time()) - days * 86'400;
    JexSendMsgToS(JexMsgServerKFDataMsg{});
    pass(0.5);
}

const bool gift_visits[] = {
    tour.visit("gifts_packs", [] { open_system(G_XLLB_SYS_ID); }),
    tour.visit("gifts_packs_week", [] { createDailyGiftView(2); }),
    tour.visit("gifts_packs_choice",
               [] {
                   open_system(G_XLLB_SYS_ID);
                   tap("ListView_1/#3/chooser");
                   tap("selIcon3");
               }),
    tour.visit("gifts_daily_selection",
               [] {
                   createMRJXGiftView();
                   pass(1);
                   take_picture("gifts_daily_selection_packs");
                   tap("Button_sel");
               }),
    tour.visit("gifts_diamonds", [] { open_system(SID_MAll_ZS); }),
    tour.visit("gifts_top_up_days", [] { open_system(G_LCHL_SYS_ID); }),
    tour.visit("gifts_carnival", [] { open_system(G_KFKH_SYS_ID); }),
    tour.visit("gifts_daily_top_up",
               [] {
                   pay_and_go_on(100103);
                   open_system(G_MRCZ_SYS_ID);
               }),
    tour.visit("gifts_daily_pay", create_view_daily_pay),
    tour.visit("gifts_rebate", create_pay_fan_view),
    tour.visit("gifts_fund", [] { open_system(G_JJLB_SYS_ID); }),
    tour.visit("gifts_investment", [] { open_system(G_TZLB_SYS_ID); }),
    tour.visit("gifts_pass",
               [] {
                   open_system(G_MLLB_SYS_ID);
                   take_picture("gifts_pass_levels");
                   tap("Button_buy");
               }),
    tour.visit("gifts_pass_seasons", [] { create_miling_view(2); }),
    tour.visit("gifts_online", [] { open_system(G_ZSJL_SYS_ID); }),
    tour.visit("gifts_ten_pull",
               [] {
                   open_system(G_SLZX_SYS_ID);
                   getCardTbl(2);
                   createSLZXGiftView();
               }),
    tour.visit("gifts_limited",
               [] {
                   open_system(SID_SXLB);
                   tap("Button_you");
                   take_picture("gifts_limited_offer");
                   tap("chooser");
               }),
    tour.visit("gifts_growth", [] { open_dynamic_gifts(DYNAMIC_GIFT_HERO); }),
    tour.visit("gifts_materials", [] { open_dynamic_gifts(DYNAMIC_GIFT_MATERIAL); }),
    tour.visit("gifts_deals", [] { open_system(SID_DAILY_BUY); }),
    tour.visit("gifts_subscription", create_tqmonth_view),
    tour.visit("gifts_lifetime", create_yjcard_view),
    tour.visit("gifts_super",
               [] {
                   pay_and_go_on(260010);
                   create_supertq_view();
               }),
    tour.visit(
        "gifts_blind_box",
        [] {
            open_system(G_MHLB_SYS_ID);
            take_picture("gifts_blind_box_shut");
            tap("Button_get");
        },
        1.5),
    tour.visit("gifts_selection",
               [] {
                   open_server_lately(2);
                   open_system(G_XSJX_SYS_ID);
               }),
};

}  // namespace
