#include "activity/celebration/novice.h"
#include "activity/celebration/seven_days.h"
#include "activity/celebration/state.h"
#include "activity/celebration/windows.h"
#include "activity/kit/news.h"
#include "activity/trial/windows.h"
#include "common/hub/calendar.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "protocol/ranking.h"
#include "purchase/offers.h"
#include "ranking/ranking.h"
#include "tables/activity/ids.h"

void add_celebration() {
    tell_offers({get_celebration_offer, ask_for_celebration, [] { return celebration().end(); }});
    set_act_time(G_XSLB_SYS_ID, get_novice_pack_time);
    const std::pair<int32_t, void (*)()> windows[] = {
        {ACT_BOUNTY_ID, createSthRewardView},      {ACT_TRIAL_ID, createHeroTrialView},
        {ACT_PYRAMID_ID, createPyramidView},       {ACT_HELP_ID, createHeroHelpView},
        {G_XSLB_SYS_ID, createNoviceGiftView},     {SID_ACT_7DAY, createSevenDaySignInView},
        {kSevenDayGifts, createSevenDaySignInView}};
    for (const auto& [system, create] : windows)
        get_main_ctrl().add(system, [create](const OpenRequest&) { create(); });

    on_game_world([](BaseNode& world) {
        celebration().hear(world);
        hear_seven_days(world);
        world.listen(EVN_ASK_ACTIVITIES, ask_for_celebration);
    });
    keep_celebration_known();
    set_own_score(RANK_HERO_TRIAL, [] { return celebration().getHeroTrialMaxDamage(); });
    add_celebration_reds();
}
