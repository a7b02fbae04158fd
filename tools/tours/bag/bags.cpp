// The three bags, and the accessories that are decomposed from one of them.
#include "bag/screens.h"
#include "tools/tours/tour.h"

namespace {

void open_bag_tab(const std::string& tab) {
    createBagView(TNORMAL_BAG);
    pass(0.3);
    tap("tabs/@" + tab);
}

const bool bag_visits[] = {
    tour.visit("bag", [] { createBagView(TNORMAL_BAG); }),
    tour.visit("bag_equipment", [] { open_bag_tab("装备"); }),
    tour.visit("bag_gems", [] { open_bag_tab("宝石"); }),
    tour.visit("bag_relics", [] { createBagView(TRELIC_BAG); }),
    tour.visit("bag_cards", [] { createBagView(ILLU_BAG); }),
    tour.visit("bag_salvage",
               [] {
                   open_accessory_salvage();
                   pass(0.3);
                   hold("thing_580020", 0.8);
                   tap("thing_580040");
               }),
};

}  // namespace
