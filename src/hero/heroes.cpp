#include "hero/heroes.h"

#include "common/cells/hero_cell.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/hub/questions.h"
#include "common/popups/reward_window.h"
#include "hero/altar/altar.h"
#include "hero/bonds/bond_windows.h"
#include "hero/collection/hero_tab.h"
#include "hero/details.h"
#include "hero/gear/gear.h"
#include "hero/reds.h"
#include "hero/replies.h"
#include "hero/stronger_hero.h"
#include "protocol/artifact.h"
#include "protocol/bond.h"
#include "protocol/gem.h"
#include "protocol/hero.h"
#include "tables/hero/ids.h"

void add_hero() {
    hear_hero_replies();
    add_gear();
    add_altar();
    add_hero_reds();
    add_tab_scene("advBTN", create_main_advace);
    keep_known(JexArtifactInit{}, {.at_start = 0});
    keep_known(JexFettersSend{}, {.at_start = 0.20});
    keep_known(JexRelicInit{}, {.at_start = 0.22});
    keep_known(CSDmdREQ{}, {.in_hall = 0.24});
    keep_known(JexMsgHeroDrawingsGet{}, {.at_start = 0.26});
    get_main_ctrl().add(SID_QYST, [](const OpenRequest&) { createFetterUI(); });
    SHOW_HERO_DETAIL.answer(showHeroDetail);
    WAY_TO_GROW.answer(find_way_to_grow);
    SHOW_NEW_HERO.answer([](const HeroDT& hero) { return showDetail(hero); });
}
