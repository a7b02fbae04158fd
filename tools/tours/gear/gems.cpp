// How gems grow.
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "tables/bag/ids.h"
#include "tools/tours/tour.h"

namespace {

/// The veteran has one of each kind.
void open_gem(int32_t kind) {
    for (const QvBagDmD* gem : get_battle_bag().get_dmd_ary_all()) {
        if (gem->mCfgID == kind) return show_dmd_view(gem->mDbID), pass(0.3);
    }
}

void open_gem_and_tap(int32_t kind, const char* button) {
    open_gem(kind);
    tap(button);
}

const bool gem_visits[] = {
    tour.visit("gem", [] { open_gem(90011); }),
    tour.visit(
        "gem_raised", [] { open_gem_and_tap(90012, "Button_up"); }, 0.3),
    tour.visit("gem_climb", [] { open_gem_and_tap(90002, "btn_climb"); }),
    tour.visit("gem_reset", [] { open_gem_and_tap(90032, "btn_reset"); }),
    tour.visit("gem_grade", [] { open_gem_and_tap(90011, "btn_grade"); }),
    tour.visit("gem_grade_short", [] { open_gem_and_tap(90041, "btn_grade"); }),
    tour.visit(
        "gem_risen",
        [] {
            open_gem_and_tap(90012, "btn_grade");
            tap("place_2");  // a hero waits for the gem that fits
            tap("btn_raise");
        },
        1.5),
    tour.visit("gem_lower",
               [] {
                   open_gem_and_tap(90012, "btn_grade");
                   tap("btn_lower");
               }),
    tour.visit(
        "gem_merged",
        [] {
            open_gem_and_tap(90022, "btn_grade");
            tap("btn_merge");
            confirm();
        },
        2),
    tour.visit("gem_material",
               [] {
                   open_system(SID_ITEM_BAG);
                   tap("tabs/@宝石");
                   tap("@30");
               }),
    tour.visit("gem_card",
               [] {
                   open_system(SID_ITEM_BAG);
                   tap("tabs/@宝石");
                   tap("@26级");
               }),
    tour.visit_as_newcomer("gem_none", [] { show_dmd_select(11); }),
};

}  // namespace
