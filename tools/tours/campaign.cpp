// What opens from the campaign.

#include "common/hub.h"
#include "common/tab_scene.h"
#include "tables/system_ids.h"
#include "tour.h"

namespace {

const bool visits[] = {
    tour.visit(
        "campaign_fight", [] { switch_bottom_button("batBTN"); }, 15),
    tour.visit("campaign_idle_rewards",
               [] {
                   switch_bottom_button("batBTN");
                   tap("btnJinB");
               }),
    tour.visit(
        "campaign_collect",
        [] {
            tap("btnJinB");
            wait_until([] { return false; }, 0.5);
            tap("ok");
        },
        0.55),
    tour.visit("campaign_start", [] { tap("btnStart"); }),
    tour.visit("campaign_fast_idle", [] { get_main_ctrl().onGoToMoudle(SID_FASTGUAJI); }),
};

}  // namespace
