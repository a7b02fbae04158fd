// The hall with each of its five tabs.

#include "common/tab_scene.h"
#include "tour.h"

namespace {

bool visit_tab(const char* name, const char* tab) {
    return tour.visit(name, [tab] { switch_bottom_button(tab); });
}

const bool tabs[] = {
    visit_tab("hall_campaign", "batBTN"), visit_tab("hall_city", "cityBTN"),       visit_tab("hall_heroes", "advBTN"),
    visit_tab("hall_shop", "guildBTN"),   visit_tab("hall_territory", "lordBTN"),
};

}  // namespace
