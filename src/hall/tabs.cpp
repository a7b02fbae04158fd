#include "hall/tabs.h"

#include "hall/city.h"

void add_hall_tabs() {
    add_tab_scene("cityBTN", [] { return make_node<QvMainCity>(); });
}
