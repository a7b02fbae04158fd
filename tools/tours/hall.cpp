// The hall with each of its five tabs.

#include "common/hub/tab_scene.h"
#include "engine/stage.h"
#include "player/change_bag.h"
#include "tour.h"

namespace {

bool visit_tab(const char* name, const char* tab) {
    return tour.visit(name, [tab] { switch_bottom_button(tab); });
}

const bool tabs[] = {
    visit_tab("hall_campaign", "batBTN"), visit_tab("hall_city", "cityBTN"),      visit_tab("hall_heroes", "advBTN"),
    visit_tab("hall_shop", "guildBTN"),   visit_tab("hall_territory", "lordBTN"),
};

void reach_stage(int32_t main_stage) {
    change_battle_bag().set_main_cur_wave(main_stage, 0);
    events().raise(MAIN_STATE_UPDATE);
}

/// What a player finds who has only just begun.
const bool locked = tour.visit("hall_town_locked", [] {
    const int32_t reached = get_battle_bag().get_main_cur_wave();
    show_view(Layer::Main, make_node<Node>())->hold(when_ended([reached] { reach_stage(reached); }));
    reach_stage(6);
    switch_bottom_button("cityBTN");
    stage().step(0.5);
    tap("jzJinBi");
});

}  // namespace
