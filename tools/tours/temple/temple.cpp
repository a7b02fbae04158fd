/*
 * Registers visits to the temple's pages, its slots, stars and hall. open_temple sets up the
 * account and opens a page by number, and touch_slot adds a tap on one slot of page 1.
 * raise_priests changes levels in the account and reports each change to the client, so it has to
 * come before the page that shows them. Where a widget may be absent, a visit looks with find and
 * returns early, and so ends normally.
 */
#include "standin/temple/temple.h"
#include "app/remind_once.h"
#include "common/cells/hero_grid.h"
#include "common/hub/city_windows.h"
#include "protocol/hero_change.h"
#include "standin/hero/growth.h"
#include "standin/heroes.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "temple/pages.h"
#include "tools/tours/tour.h"

namespace {

void open_temple(int32_t page) {
    AUTO_OPEN_CRYSTAL_TIPS() = true;
    // Counted from the current time, so it still lies ahead whenever the tour is walked: 40,000
    // seconds are a little over eleven hours.
    stand_in().account.of<TempleRecords>().free_at[4] = now_seconds() + 40'000;
    create_temple_view(page);
    pass(0.5);
}

// The slot is a path below the list's rows, first the row and then the cell in it, as in
// "#0/cellItem4".
void touch_slot(const std::string& slot) {
    open_temple(1);
    tap("ListView_40/rows/" + slot);
}

void raise_priests() {
    for (const int64_t id : priests_of(stand_in().account)) {
        // std::exchange stores 240 and returns the old level in one step, since the message needs
        // both: a priest at level 100 is sent as {240, 100}. Every id from priests_of must belong
        // to a hero of the account, because the result of find_hero is used directly.
        const int32_t before = std::exchange(find_hero(stand_in().account, id)->mHeroLv, 240);
        stand_in().push(JexMsgHeroUpdate{0, id, HERO_PRO_LVUP, HeroLevelled{240, before}});
    }
}

const bool temple_visits[] = {
    tour.visit("temple_crystal", [] { open_temple(1); }),
    tour.visit("temple_crystal_sort", [] { open_temple(1), tap("Button_sortType"); }),
    tour.visit("temple_slot_unlock", [] { touch_slot("#1/cellItem1"); }),
    tour.visit("temple_slot_remove", [] { touch_slot("#0/cellItem1"); }),
    tour.visit("temple_slot_cooldown", [] { touch_slot("#0/cellItem5"); }),
    tour.visit("temple_slot_add", [] { touch_slot("#0/cellItem4"); }),
    tour.visit("temple_slot_gain",
               [] {
                   touch_slot("#0/cellItem4");
                   if (!find("ListView_105")) return;
                   // The grid moves to the hero first, so that his cell is in view when it is
                   // tapped by name.
                   need<HeroGrid>("ListView_105").jump_to(kLowHero);
                   tap("hero_" + std::to_string(kLowHero));
                   tap("Button_sure");
               }),
    tour.visit(
        "temple_statues",
        [] {
            open_temple(2);
            if (!find("Pick")) return;
            pass(1.5);
            take_picture("temple_statues_crystals");
            tap("Pick");
        },
        0.3),
    tour.visit("temple_magic", [] { open_temple(3); }),
    tour.visit("temple_magic_source", [] { open_temple(3), tap("Panel_btn2"); }),
    tour.visit("temple_stars", [] { open_temple(4); }),
    tour.visit(
        "temple_constellation", [] { open_temple(4), tap("Panel_btn2"); }, 2),
    tour.visit("temple_star", [] { open_constellation(1), open_star(101); }),
    tour.visit("temple_star_dark", [] { open_constellation(1), open_star(104); }),
    tour.visit("temple_star_summary", [] { open_constellation(2), open_star_summary(2); }),
    tour.visit(
        "temple_hall",
        [] {
            // The levels go up before the page is created, so that it opens on priests who are
            // already at 240.
            raise_priests();
            open_temple(1);
            if (!find("Button_break")) return;
            take_picture("temple_breakthrough");
            tap("Button_break");
            pass(4);
            for (int i = 0; i < 3; ++i) tap("Button_up");
        },
        2.5),
};

}  // namespace
