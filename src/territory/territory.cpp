#include "territory/territory.h"

#include "common/hub/game_world.h"
#include "territory/bounties.h"
#include "territory/territory_news.h"
#include "territory/territory_tab.h"
#include "territory/territory_tax.h"

void add_territory() {
    add_tab_scene("lordBTN", [] { return make_node<QvLordMain>(); });
    hear_in_world(hear_tax_messages);
    hear_in_world(hear_bounty_messages);
    hear_in_world(hear_mine_details);
}
