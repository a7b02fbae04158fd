// The hall with each of its five tabs.

#include "app/root_node.h"
#include "engine/stage.h"
#include "hall/btm_bar.h"
#include "hall/world.h"
#include "tour.h"

namespace {

bool visit_tab(const char* name, const char* tab) {
    return tour.visit(name, [tab] {
        if (!g_bat_world()) {
            show_view(Layer::Main, make_node<QvBatWorld>(), {.place = Place::Own});
            g_bat_world()->init_game_world();
            stage().step(0.3);
        }
        switch_bottom_button(tab);
    });
}

const bool tabs[] = {
    visit_tab("hall_campaign", "batBTN"), visit_tab("hall_city", "cityBTN"),      visit_tab("hall_heroes", "advBTN"),
    visit_tab("hall_shop", "guildBTN"),   visit_tab("hall_territory", "lordBTN"),
};

}  // namespace
