#include "territory/territory.h"

#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "player/castles_held.h"
#include "protocol/mine.h"
#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounties.h"
#include "territory/events.h"
#include "territory/guide_steps.h"
#include "territory/mines/mine_ctrl.h"
#include "territory/reds.h"
#include "territory/registry.h"
#include "territory/tab/own_title.h"
#include "territory/tab/territory_tab.h"
#include "territory/territory_news.h"
#include "territory/territory_tax.h"
#include "territory/windows.h"

namespace {

/// A task that sends the player to the inn doesn't say which.
void open_inn(const OpenRequest& request) {
    for (const LandItemData* inn : get_land_type_list(LAND_TYPE_INN)) {
        if (request.subject == 0 || request.subject == inn->id()) return show_inn(*inn);
    }
}

}  // namespace

void add_territory() {
    add_tab_scene("lordBTN", [] { return make_node<QvLordMain>(); });
    MainCtrl& hub = get_main_ctrl();
    hub.add(SID_MINE, [](const OpenRequest&) { get_ctrl_mine().createMineUI(); });
    hub.add(SID_TASK, [](const OpenRequest&) { create_land_city_reward(); });
    hub.add(SID_INN, open_inn);
    hub.add(SID_LAND_TITLE, [](const OpenRequest&) {
        create_lord_title();
        events().raise(EVN_HIDE_AFFAIRS);
    });
    CASTLES_HELD.answer(count_castles);

    on_game_world([](BaseNode& world) { tell_guide_of_sites(world); });
    hear_in_world(hear_sites);
    hear_in_world(hear_tax_messages);
    hear_in_world(hear_bounty_messages);
    hear_in_world(hear_titles);
    on_game_world([](BaseNode& mine) { get_ctrl_mine().init_mine_proxy(mine); });
    add_territory_reds();
    keep_known(JxGetTitleInfoMsg{}, {.at_start = 0.24, .on_new_day = true});
    keep_known(JxGetTotalTaskMsg{}, {.at_start = 0.25});
    keep_known(JexMineInitSend{}, {.at_start = 0.35});
    keep_known(JxGetTaxTimeMsg{}, {});  // after a break: taxes gather while the client sleeps
}
