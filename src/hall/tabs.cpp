#include "hall/tabs.h"

#include "common/hub/hub.h"
#include "hall/campaign.h"
#include "hall/city.h"
#include "hall/fast_idle.h"

void add_hall_tabs() {
    add_tab_scene("cityBTN", [] { return make_node<QvMainCity>(); });
    add_tab_scene("batBTN", create_auto_battle);
    add_fast_idle(get_main_ctrl());
}
