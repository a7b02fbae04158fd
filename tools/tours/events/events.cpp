#include "activity/events/windows.h"
#include "common/hub/hub.h"
#include "common/popups/reward_window.h"
#include "standin/activity/rounds.h"
#include "standin/resets.h"
#include "tables/activity/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_event(int32_t system, int32_t page = 0) {
    if (system != ACT_ZKHD_ID && system != ACT_KFQH_ID)
        pass_to_event(stand_in(), system == ACT_XSTH_ID ? ACT_XUNS_ID : system);
    pass(5);  // a new day has been noticed and asked for
    get_main_ctrl().open_window(system, page);
    pass(1);
}

void open_festival(const std::string& tab) {
    create_festival_view();
    tap("tabs/@" + tab);
}

void draw_and_look(const std::string& button, double seconds, const std::string& picture) {
    tap(button);
    pass(seconds);
    take_picture(picture);
    wait_until(is_reward_window_show);
    close_rewards();
}

const bool event_visits[] = {
    tour.visit("event_spending", create_rank_svr_view),
    tour.visit("event_spending_draws", [] { pass_days(stand_in(), 7), create_rank_svr_view(); }),
    tour.visit("event_star_plan", [] { open_system(SID_STAR_PLAN); }),
    tour.visit("event_festival", [] { open_festival("商城"); }),
    tour.visit("event_festival_fragments", [] { open_festival("碎片"); }),
    tour.visit("event_festival_gifts", [] { open_festival("好礼"); }),
    tour.visit("event_festival_hero", [] { open_festival("英雄"); }),
    tour.visit("event_festival_card", [] { open_festival("周卡"); }),
    tour.visit("event_patrol", [] { open_event(ACT_XUNS_ID), tap("icn2"); }),
    tour.visit("event_patrol_walked",
               [] {
                   open_event(ACT_XUNS_ID), tap("CheckBox_1"), draw_and_look("Button_op", 1.2, "event_patrol_walk"),
                       close_rewards();
               }),
    tour.visit("event_patrol_treasury", [] { open_event(ACT_XUNS_ID), tap("btnShop"); }),
    tour.visit("event_patrol_gifts", [] { open_event(ACT_XUNS_ID), tap("btnGift"); }),
    tour.visit("event_patrol_chances", [] { open_event(ACT_XUNS_ID), tap("Button_reward"); }),
    tour.visit("event_patrol_offer", [] { open_event(ACT_XSTH_ID); }),
    tour.visit("event_chaos", [] { open_event(ACT_HDYX_ID); }),
    tour.visit("event_week_card", [] { open_event(ACT_ZKHD_ID, 1); }),
    tour.visit("event_week_card_buy", [] { open_event(ACT_ZKHD_ID, 2), tap("Button_buy"); }),
    tour.visit("event_good_gift", [] { open_event(ACT_HLXZ_ID); }),
    tour.visit("event_opening_chest", [] { open_event(ACT_KFQH_ID); }),
    tour.visit(
        "event_goddess",
        [] { open_event(ACT_NSZF_ID), draw_and_look("Button_ten", 0.1, "event_goddess_blesses"), tap_outside(); }),
    tour.visit("event_goddess_gifts", [] { open_event(ACT_NSZF_ID), tap("Button_gift"); }),
    tour.visit("event_wheel", [] { open_event(ACT_TCCL_ID), draw_and_look("Image_click", 1, "event_wheel_spin"); }),
    tour.visit("event_wheel_gems", [] { open_event(ACT_TCZS_ID); }),
    tour.visit("event_tarot", [] { open_event(ACT_MYTL_ID), draw_and_look("Button_zb", 2.9, "event_tarot_reveal"); }),
    tour.visit("event_tarot_tasks", [] { open_event(ACT_MYTL_ID), tap("Button_more"); }),
};

}  // namespace
