// The institute and the training ground.

#include "tables/castle/ids.h"
#include "tools/tours/tour.h"

namespace {

void open_institute(const char* tab) {
    open_system(SID_BUILD);
    tap(tab);
}

void open_training(const char* tab) {
    open_system(SID_TRAIN);
    tap(tab);
}

void open_card_of(int32_t unit) {
    tap("unit_" + std::to_string(unit));
    pass(0.3);
}

void walk_through_talents() {
    open_institute("Button_build");
    open_card_of(8001);
    tap("Button_talend");
    tap("techNd11");
    for (int point = 0; point < 3; ++point) tap("Panel_bottom/Button_up");
    take_picture("castle_talent");
    tap_outside();
}

void walk_through_rune_bag() {
    open_institute("Button_rune");
    tap("Button_bag");
    take_picture("castle_rune_bag");
    tap("ListView_10/#0/rune_2");
    take_picture("castle_rune_options");
    tap("Button_appraise");
    take_picture("castle_rune_appraise");
    tap("Button_appraise");
    pass(3);
    tap("ListView_10/#0/rune_3");
    take_picture("castle_rune_tips");
    tap_outside();
    tap("ListView_10/#0/rune_4");
    tap("Button_clear");
    tap("Panel_right/ListView_107/#0");
}

const bool castle_visits[] = {
    tour.visit("castle_upgrade", [] { open_system(SID_BUILD); }),
    tour.visit("castle_buildings", [] { open_institute("Button_build"); }),
    tour.visit("castle_building", [] { open_institute("Button_build"), open_card_of(8003); }),
    tour.visit("castle_talents", walk_through_talents),
    tour.visit("castle_runes", [] { open_institute("Button_rune"); }),
    tour.visit("castle_rune_empty", [] { open_institute("Button_rune"), tap("slot_5"); }),
    tour.visit("castle_rune_reroll", walk_through_rune_bag),
    tour.visit("castle_rune_forge", [] { open_institute("Button_rune"), tap("Button_make"); }),
    tour.visit(
        "castle_archers", [] { open_system(SID_TRAIN); }, 1.5),
    tour.visit("castle_armies", [] { open_training("Button_army"); }),
    tour.visit("castle_army", [] { open_training("Button_army"), open_card_of(4001); }),
    tour.visit("castle_leaders", [] { open_training("Button_lead"); }),
    tour.visit("castle_leader",
               [] {
                   open_training("Button_lead");
                   open_card_of(2001);
                   take_picture("castle_leader_level");
                   tap("Button_command");
               }),
    tour.visit(
        "castle_unlocked",
        [] {
            open_training("Button_lead");
            open_card_of(2005);
            take_picture("castle_leader_locked");
            tap("Image_bg/Button_up");
        },
        4),
};

}  // namespace
