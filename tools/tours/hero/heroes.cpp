// The tab of heroes with its collection, a hero's details, his awakening, and the bonds.

#include <cstdlib>

#include "common/hub/tab_scene.h"
#include "hero/bonds/bond_windows.h"
#include "hero/details.h"
#include "standin/hero/growth.h"
#include "tables/hero/ids.h"
#include "tools/tours/tour.h"

namespace {

constexpr int64_t kHeroOnTheWall = 15;

void open_hero_tab() {
    switch_bottom_button("advBTN");
    pass(0.5);
    await_pictures();
}

void open_collection() {
    open_hero_tab();
    tap("pages/@图鉴");
}

bool visit_from_details(const char* name, const char* button, int64_t hero = kHeroOnTheWall) {
    return tour.visit(name, [=] {
        createRoleDetailView(hero, {14, hero, 16});
        if (*button) tap(button);
    });
}

/// HERO=10608 shows that one in their place.
void show_every_race() {
    const char* wanted = std::getenv("HERO");
    for (const int32_t unit : wanted ? std::vector{std::atoi(wanted)} : std::vector{10107, 10305, 10405, 10504}) {
        show_hero_kind(unit);
        pass(3);
        take_picture("hero_kind_" + std::to_string(unit));
    }
    show_hero_kind(10607, {10605, 10607});
}

void raise_until_a_skill_grows() {
    createRoleDetailView(kHeroOnTheWall + 1);
    tap("btnLevelUp");
    take_picture("hero_level_rises");
    hold("btnLevelUp", 1.5);
    take_picture("hero_level_skill_box");
    confirm();
}

void awaken_top_hero() {
    createRoleDetailView(kTopHero, {}, Page_JueXinG);
    pass(0.5);
    take_picture("hero_wake_page");
    tap("icnInf/wake");
    pass(1);
    take_picture("hero_wake_window");
    tap("JueXHero/wake");
}

const bool hero_visits[] = {
    tour.visit("hero_tab_race", [] { open_hero_tab(), tap("races/btn_2"); }),
    tour.visit("hero_tab_room", [] { open_hero_tab(), tap("Btn_addNum"); }),
    tour.visit("hero_collection", open_collection),
    tour.visit("hero_milestones", [] { open_collection(), tap("BtnReward"); }),
    tour.visit("hero_teams", [] { open_hero_tab(), tap("BtnTeam"); }),
    visit_from_details("hero_details", ""),
    visit_from_details("hero_attributes", "btnShow"),
    visit_from_details("hero_cost", "iconJh"),
    visit_from_details("hero_skill_note", "skill_1"),
    visit_from_details("hero_skill_note_pvp", "skill_4"),
    visit_from_details("hero_rank", "btnRank"),
    visit_from_details("hero_story", "btnStory", 11),
    visit_from_details("hero_grade_page", "btnUpS"),
    visit_from_details("hero_level_skip", "btnLevelUp", kLowHero),
    tour.visit("hero_level_tip", raise_until_a_skill_grows, 1.5),
    tour.visit("hero_wake_tip", awaken_top_hero, 4),
    tour.visit("hero_kind", show_every_race, 4),
    tour.visit(
        "hero_new", [] { show_hero_offer({.mCfgID = kKindsNeverMet[0], .mColor = 5}); }, 2),
    tour.visit("hero_bonds", [] { open_system(SID_QYST); }),
    tour.visit("hero_bond", [] { createFetterShow(7); }),
    tour.visit("hero_bond_story", [] { createFetterStory(7); }),
    tour.visit_as_newcomer("hero_tab_newcomer", open_hero_tab),
};

}  // namespace
