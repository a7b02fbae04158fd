// The altar's three pages with all that they ask and show.
#include <algorithm>
#include <ranges>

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

/// By hand: one key takes others once something has been bought.
void choose_plain_heroes() {
    HeroIds plain = altar_model().getListByTag(AConfig::HeroDecom);
    std::erase_if(plain, [](int64_t id) {
        return !is_unlocked_hero(id) || !is_common_hero(*get_battle_bag().get_bag_hero(id));
    });
    std::ranges::sort(plain);
    for (const int64_t id : plain | std::views::take(6)) tap("hero_" + std::to_string(id));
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
                   choose_plain_heroes();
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
