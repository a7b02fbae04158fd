// The altar's three pages with all that they ask and show.
#include "hero/altar/model.h"
#include "hero/altar/popups.h"
#include "player/battle_bag.h"
#include "standin/hero/changes.h"
#include "tables/hero/ids.h"
#include "tools/tours/tour.h"

namespace {

constexpr int64_t kHeroOfGradeSix = 12, kHeroWithGear = 15;

void choose_partner() {
    open_system(SID_ALTAR_MOD1, kOtherVoidHero);
    tap("item_conn2");
    tap("Panel_6/hero_" + std::to_string(first_of(getCanConnData(kOtherVoidHero))));
    tap("btn_ok");
}

void link_if_need_be() {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(kVoidHero);
    if (!hero || hero->mSoulConnID != 0) return;
    createConnOk(kVoidHero, kHeroWithGear);
    pass(0.3);
    tap("btn_ok");
    pass(3.5);
    take_picture("altar_linked");
    tap_outside();
}

void open_linked() {
    open_system(SID_ALTAR_MOD1, kVoidHero);
    link_if_need_be();
}

const bool altar_visits[] = {
    tour.visit("altar", [] { open_system(SID_ALTAR, kHeroOfGradeSix); }),
    tour.visit("altar_material",
               [] {
                   open_system(SID_ALTAR, kHeroOfGradeSix);
                   tap("xian/item3");
                   tap("btn_cancel");
               }),
    tour.visit("altar_one_key",
               [] {
                   open_system(SID_ALTAR);
                   tap("btn_up1");
               }),
    tour.visit(
        "altar_promoted",
        [] {
            open_system(SID_ALTAR);
            const std::vector<Promotion> plan = altar_model().getBatchHeroUpData(HGID_3);
            if (plan.empty()) return;  // earlier rounds of this visit have used them all up
            createHeroUpOk(plan.front());
            pass(0.5);
            take_picture("altar_confirm");
            tap("btn_ok");
        },
        4),
    tour.visit("altar_reset_nobody", [] { open_system(SID_ALTAR_MOD2); }),
    tour.visit("altar_reset", [] { open_system(SID_ALTAR_MOD2, kHeroWithGear); }),
    tour.visit("altar_decompose",
               [] {
                   open_system(SID_ALTAR_MOD3);
                   tap("btn_select");
               }),
    tour.visit("altar_void", [] { open_system(SID_ALTAR_MOD1, kOtherVoidHero); }),
    tour.visit("altar_link",
               [] {
                   choose_partner();
                   tap("btn_conn");
               }),
    tour.visit("altar_partners", open_linked),
    tour.visit("altar_key",
               [] {
                   open_linked();
                   tap("item_conn1");
               }),
    tour.visit("altar_parting",
               [] {
                   open_linked();
                   tap("btn_part");
               }),
};

}  // namespace
