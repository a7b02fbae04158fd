#include "territory/reds.h"

#include "common/hub/red_rule.h"
#include "player/bag_update.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounties.h"
#include "territory/mines/mine_ctrl.h"
#include "territory/tab/own_title.h"

void add_territory_reds() {
    add_red_rule({.id = RID_MINE_305003, .lit = [] { return get_ctrl_mine().can_upgrade(); }});
    refresh_reds_on(BAG_UPDATE, {RID_MINE_305003});
    add_red_rule({.id = RID_LDXS_405000, .lit = getCanVal, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_LDJW_409000, .lit = has_title_news, .built = RedBuilt::OnRefresh});
}
