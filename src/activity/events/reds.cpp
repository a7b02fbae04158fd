#include "activity/events/reds.h"

#include <algorithm>

#include "activity/events/draw_states.h"
#include "activity/events/offer_states.h"
#include "activity/events/patrol_state.h"
#include "activity/kit/news.h"
#include "common/hub/calendar.h"
#include "common/hub/red_rule.h"
#include "gifts/menu_news.h"
#include "player/bag_update.h"
#include "player/events.h"
#include "tables/activity/ids.h"

namespace {

bool patrol_offer_waits() {
    const auto& offers = patrol_state().getActXunShiTHData();
    return offers && std::ranges::any_of(cfg_xun_shi_th(), [&](const ActCsvXunShiTH& tier) {
               return offers->state_of(tier) == REWARD_READY;
           });
}

bool opening_chest_waits() {
    const auto& chest = menu_news().hundred_draws;
    return chest && chest->mState == 0 && get_modoule_open_sta(ACT_KFQH_ID);
}

/// A dot that is dark outside its event's time.
struct TimedDot {
    int32_t red, system;
    bool (*waits)();
};
constexpr TimedDot kTimedDots[] = {
    {RID_ACT_602251, ACT_XUNS_ID, [] { return patrol_state().getXunShiRedState(); }},
    {RID_ACT_602252, ACT_XUNS_ID, [] { return patrol_state().getXunShiGiftRedState(); }},
    {RID_ACT_602260, ACT_XUNS_ID, patrol_offer_waits},
    {RID_ACT_602271, ACT_NSZF_ID, [] { return goddess().getActGoddessRedState(); }},
    {RID_ACT_602272, ACT_NSZF_ID, [] { return goddess().getActGoddessRedState1(); }},
    {RID_ACT_602280, ACT_ZKHD_ID, [] { return week_cards().getActWeekCardRedState(); }},
    {RID_ACT_602340, ACT_HLXZ_ID, [] { return good_gift().getActGoodGiftRedState(); }},
    {RID_LEFT_601090, ACT_HLXZ_ID, [] { return good_gift().getActGoodGiftRedState(); }},
};

bool tarot_task_waits(int64_t day) {
    return is_in_its_time(ACT_MYTL_ID) && tarot().getActTarotTaskRedState(static_cast<int32_t>(day));
}

}  // namespace

void add_event_reds() {
    std::vector<int32_t> timed = {RID_ACT_602333};
    for (const TimedDot& dot : kTimedDots) {
        add_red_rule({.id = dot.red, .lit = [dot] { return is_in_its_time(dot.system) && dot.waits(); }});
        timed.push_back(dot.red);
    }
    add_red_rule({.id = RID_ACT_602333, .keys = [] { return RedKeys{1, 2, 3, 4, 5, 6, 7}; }, .lit = tarot_task_waits});
    add_red_rule({.id = RID_LEFT_601080, .lit = opening_chest_waits});
    refresh_reds_on(EVN_EVENT_TIMES, timed);
    refresh_reds_on(BAG_UPDATE, {RID_ACT_602251, RID_ACT_602271});
    refresh_reds_on(MAIN_STATE_UPDATE, {RID_LEFT_601080});
}
