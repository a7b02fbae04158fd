#include "activity/events/events.h"

#include "activity/events/draw_states.h"
#include "activity/events/offer_states.h"
#include "activity/events/patrol_state.h"
#include "activity/events/reds.h"
#include "activity/events/windows.h"
#include "activity/festival.h"
#include "activity/kit/news.h"
#include "app/view.h"
#include "base/times.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/points.h"
#include "player/events.h"
#include "protocol/goddess.h"
#include "protocol/good_gift.h"
#include "protocol/opening_chest.h"
#include "protocol/patrol.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/tarot.h"
#include "protocol/turntable.h"
#include "protocol/week_card.h"
#include "purchase/offers.h"
#include "tables/activity/ids.h"
#include "tables/activity/treasure.h"
#include "tables/events/draws.h"
#include "tables/events/offers.h"
#include "tables/events/patrol.h"

namespace {

void keep_events_known() {
    keep_known(JexMsgActXunShiDataMsg{ACT_XUNS_ID}, with_activities(0.2, ACT_XUNS_ID));
    keep_known(JexMsgActXunShiTHDataMsg{}, with_activities(0.2, ACT_XUNS_ID));
    keep_known(JexMsgActGoddessDataMsg{ACT_NSZF_ID}, with_activities(0.4, ACT_NSZF_ID));
    keep_known(JexMsgActTarotDataMsg{}, with_activities(0.4, ACT_MYTL_ID));
    for (const WeekCardType type : kWeekCardTypes)
        keep_known(JexMsgActZKDataMsg{{type}}, with_activities(0.4, ACT_ZKHD_ID));
    keep_known(JexMsgActGoodGiftDataMsg{}, with_activities(0.4, ACT_HLXZ_ID));
    // Those at the hall's top have no category.
    keep_known(CSPCAllSQ{}, {.at_start = 0.12, .on_new_day = true});
    keep_known(JexMsgActChaosGiftMsg{}, {.at_start = 0.25, .on_new_day = true, .also_on = &EVN_ASK_ACTIVITIES});
    keep_known(CSRnkUseGET{}, {.at_start = 0.38, .on_new_day = true});
    keep_known(CSPlanCaiJF{}, {.in_hall = 0.15, .on_new_day = true});
}

void hear_events() {
    on_game_world([](BaseNode& world) { patrol_state().hear(world); });
    on_game_world([](BaseNode& world) { week_cards().hear(world); });
    on_game_world([](BaseNode& world) { good_gift().hear(world); });
    on_game_world([](BaseNode& world) { chaos_gift().hear(world); });
    on_game_world([](BaseNode& world) { goddess().hear(world); });
    on_game_world(hear_late_blessings);
    on_game_world([](BaseNode& world) { turntables().hear(world); });
    on_game_world([](BaseNode& world) { tarot().hear(world); });
    on_game_world([](BaseNode& world) {
        on_message(world, [](const JexMsgActKFQHOpMsgAck& chest) {  // its record is the left menu's
            if (chest.mRet != 0) return;
            if (chest.mOp == OPT_TAKE) events().raise(MULITEM_UPDATE);  // what it has given opens step by step
            tell_of_activity(ACT_KFQH_ID, {RID_LEFT_601080});
        });
    });
}

void add_event_windows(MainCtrl& hub) {
    constexpr std::pair<int32_t, void (*)()> kPlain[] = {
        {ACT_XUNS_ID, createActXunShiView},
        {ACT_XUNS_GIFT_ID, [] { createActXunShiItemView(XUN_SHI_GIFT); }},
        {ACT_XSTH_ID, createActXunShiTHView},
        {ACT_NSZF_ID, createActGoddessView},
        {ACT_TCCL_ID, [] { createActTurntableView(ACT_TCCL_ID); }},
        {ACT_TCZS_ID, [] { createActTurntableView(ACT_TCZS_ID); }},
        {ACT_MYTL_ID, createActTarotView},
        {ACT_HLXZ_ID, createActGiftGiveView},
        {ACT_HDYX_ID, createChaosGiftView},
        {ACT_KFQH_ID, createActPub100View},
        {SID_STAR_PLAN, create_star_plan_view}};
    for (const auto& window : kPlain) hub.add(window.first, [open = window.second](const OpenRequest&) { open(); });
    hub.add(ACT_ZKHD_ID, [](const OpenRequest& request) { createActWeekCardView(request.page); });
}

/// Beside which event a pack is sold; 0 for none.
int32_t event_of_pack(int32_t product) {
    if (get_act_xunshi_gift(product)) return ACT_XUNS_ID;
    if (get_act_goddess_gift(product)) return ACT_NSZF_ID;
    if (get_act_treasure_gift(product)) return ACT_YJTH_ID;
    const ActCsvGift* pack = get_act_turntable_gift_data(product);
    return pack ? pack->mActID : 0;
}

/// Only in the round in which the player saw it.
std::optional<std::string> get_event_offer(int32_t product) {
    const int32_t event = event_of_pack(product);
    if (event == 0) return {};
    return is_in_its_time(event) ? "round " + std::to_string(getActTime(event)->start) : "";
}

void ask_for_event_offers() {
    events().raise(EVN_ASK_ACTIVITIES);
    for (const int32_t wheel : {ACT_TCCL_ID, ACT_TCZS_ID}) {  // which are known to their windows only
        if (is_in_its_time(wheel)) JexSendMsgToS(JexMsgActTurntableDataMsg{wheel});
    }
}

void ask_for_all_offers() {
    ask_for_event_offers();
    ask_for_festival();
}

}  // namespace

void add_events() {
    tell_offers({get_week_card_offer, ask_for_all_offers});
    tell_offers({get_chaos_offer, ask_for_all_offers});
    tell_offers({get_event_offer, ask_for_event_offers});
    tell_offers({get_festival_offer, ask_for_festival, get_festival_end});
    for (const int32_t system : {ACT_XUNS_ID, ACT_XSTH_ID})
        set_act_time(system, [] { return get_modoule_week_time(ACT_XUNS_ID); });
    set_act_time(ACT_ZKHD_ID, getActWeekCardTime);
    set_act_time(ACT_HDYX_ID, [] { return chaos_gift().getChaosGiftActTime(); });
    event_items()[ACT_XUNS_ID] = [](const PointCsv& chest) { return getActXunShiKeyProp(chest.mRewardID); };
    hear_events();
    add_event_windows(get_main_ctrl());
    add_event_reds();
    keep_events_known();
}
