// The territory: its lands, its panels, and the window of every kind of site.

#include "common/cells/hero_grid.h"
#include "common/hub/calendar.h"
#include "common/hub/server_day.h"
#include "common/hub/tab_scene.h"
#include "device/settings.h"
#include "protocol/territory_tax.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/territory/land.h"
#include "tables/activity/ids.h"
#include "tables/arena/ids.h"
#include "tables/double_reward/ids.h"
#include "tables/module_rules.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounty_rules.h"
#include "territory/events.h"
#include "territory/registry.h"
#include "territory/territory_news.h"
#include "territory/territory_tax.h"
#include "territory/windows.h"
#include "tests/morning.h"
#include "tools/tours/tour.h"

namespace {

// Returned by reference, so that what is written through it lands in the account itself.
Land& land() { return stand_in().account.of<Land>(); }

/// Whichever rewards are doubled today, the player has been told.
void show_territory() {
    // Each event has its own key, "first_" and its id, which is set to today's server day. This
    // has to be done before the switch below, since the territory may look at the keys as soon as
    // it is shown.
    for (const int32_t event : {ACT_DOUBLE_ID1, ACT_DOUBLE_ID2, ACT_DOUBLE_ID3})
        LCSetUserCfgInt("first_" + std::to_string(event), get_server_day());
    switch_bottom_button("lordBTN");
}

void enter_territory() {
    show_territory();
    pass(1.2);
    // The 1.2 seconds before this give a tip time to appear; without them the wait could be over
    // before the tip had come. Afterwards nothing lies over the land when the visit starts to tap.
    wait_until([] { return !find("event_tip"); });
}

void go_to(int32_t site) {
    enter_territory();
    // Raises the client's own event for finding a site, which spares the visit from dragging the
    // land to it. The site's details must have come up before the visit goes on.
    events().raise(EVN_FIND_BUILD, site);
    wait_for("LordBuildDetail");
}

/// As if the leader had walked there.
void open_site(int32_t site, void (*window)(const LandItemData&)) {
    // The window is a plain function pointer, so a lambda passed for it must not capture anything.
    enter_territory();
    // The details are asked for first, and 0.3 seconds are left for the answer. The data is then
    // dereferenced directly, so the site must be one that getLandDataWithId knows by that time.
    ask_for_details(site);
    pass(0.3);
    window(*getLandDataWithId(site));
    pass(0.5);
}

// The event's state and the count of rewards taken are written before open_site asks the server
// for details, so that the answer can already carry them. The merchant is opened with one reward
// taken, the wanderer with none.
void open_won(int32_t event, int32_t taken, void (*window)(const LandItemData&)) {
    land().events[event].mState = EVENT_OPEN;
    land().events[event].mRewardCount = taken;
    open_site(event, window);
}

void open_spring(void (*window)(const LandItemData&)) {
    land().springs[31001].mState = SPRING_IN_USE;
    // Ten minutes before the current time, worked out afresh at each visit, so it is in the past
    // whenever the tour runs.
    land().springs[31001].mCdTime = static_cast<int32_t>(now_seconds() - 600);
    open_site(31001, window);
}

// The commas run these strictly from left to right: the button is tapped only once the territory
// is shown and its tip is gone. The last 0.3 seconds let the panel open, so callers can tap inside
// it straight away.
void touch(const char* button) { enter_territory(), tap(button), pass(0.3); }

// It doesn't enter the territory itself; the visits that use it do that first.
void open_order() { open_system(SID_INN), tap("Button_fool"); }

bool visit_land(const char* name, int32_t site) {
    // The site is captured by value, because the lambda runs long after this function has
    // returned.
    return tour.visit(name, [site] { go_to(site); });
}

/// The strongest of each race that the best bounty asks for. One key takes others as soon as there are any.
void choose_party() {
    // Only bounties still on offer are kept. The first of them in board order decides which races
    // are needed; if none is on offer, first_of ends the visit.
    std::vector<JxStructRewardTask> offered;
    for (const auto& bounty : stand_in().account.of<BountyBoard>().bounties) {
        if (bounty.task.mIsTaskEnd == BOUNTY_OFFERED) offered.push_back(bounty.task);
    }
    // How many heroes of each race have been sent so far; a race not seen yet starts at 0.
    std::map<int32_t, size_t> sent;
    for (const int32_t race : get_cfg_rwd_task_data(first_of(in_board_order(offered)).mRewardID)->slot_races()) {
        tap("races/btn_" + std::to_string(race));
        // The count picks the hero and then goes up, so a race that is asked for twice gets two
        // different heroes. For the races 1, 3, 1 it takes number 0 of race 1, number 0 of race 3,
        // then number 1 of race 1. This relies on seen() still listing those already chosen, and
        // at() throws if a race has too few.
        tap("hero_" + std::to_string(need<HeroGrid>("heroes").seen().at(sent[race]++)));
    }
}

const bool territory_visits[] = {
    tour.visit("territory_news", show_territory),
    tour.visit("territory_walk",
               [] {
                   enter_territory(), tap_at({0.75f, 0.27f});
               }),
    visit_land("territory_dusk", 11201),
    visit_land("territory_sky", 12101),
    visit_land("territory_forest", 13101),
    visit_land("territory_flame", 14201),
    visit_land("territory_crown", 15302),
    visit_land("territory_mine", 21001),
    tour.visit("territory_coast",
               [] {
                   go_to(21005), drag("ground", Vec2{360, 0});
               }),
    tour.visit("territory_dragons", [] { touch("Button_d1"); }),
    tour.visit("territory_travel", [] { touch("Button_youli"); }),
    tour.visit("territory_no_buffs", [] { touch("Button_buff"); }),

    tour.visit("territory_castle", [] { open_site(13101, create_land_city_box); }),
    tour.visit("territory_upgrade", [] { open_site(11101, create_land_city_box); }),
    tour.visit("territory_village", [] { open_site(11301, create_land_city_box); }),
    tour.visit("territory_governor",
               [] {
                   // The race is chosen before the grid is read, so that the first hero seen is
                   // one the filter lets through, and his name can be tapped.
                   open_site(11101, show_governor_window);
                   tap("races/btn_1");
                   tap("hero_" + std::to_string(first_of(need<HeroGrid>("heroes").seen())));
               }),
    tour.visit("territory_holdings", [] { touch("Button_city"), tap("list/#0/Image_icon"); }),
    tour.visit("territory_holdings_mines", [] { touch("Button_city"), tap("LandBuildInfo/Button_mine"); }),
    tour.visit(
        "territory_city_tax", [] { enter_territory(), send_get_tax_msg(TAX_CITY_CHECK); }, 1.5),
    tour.visit(
        "territory_mine_tax", [] { enter_territory(), send_get_tax_msg(TAX_MINE); }, 1.5),

    tour.visit("territory_bounties", [] { touch("Button_taskTop"); }),
    tour.visit("territory_dispatch", [] { touch("Button_taskTop"), tap("Button_dispatch"), choose_party(); }),
    tour.visit("territory_bounty_level", [] { touch("Button_taskTop"), tap("Button_level"); }),
    tour.visit("territory_title", [] { touch("Button_22"); }),
    tour.visit("territory_title_next", [] { touch("Button_22"), tap("Image_title"); }),
    tour.visit("territory_title_risen",
               [] {
                   // Title and finished tasks are set before the window opens, so that it comes up
                   // ready for the rise. The picture before the tap shows that state, and the
                   // visit's own picture the one after it.
                   stand_in().account.of<Peerage>().title = 5;
                   stand_in().account.of<Peerage>().tasks_done = {61, 62, 63};
                   touch("Button_22");
                   take_picture("territory_title_ready");
                   tap("Button_up");
                   pass(2);
               }),

    tour.visit(
        "territory_town_mine", [] { open_system(SID_MINE); }, 3),
    tour.visit("territory_miners", [] { open_site(21001, [](const LandItemData& mine) { show_mine_popup(mine); }); }),
    tour.visit("territory_mine_challenge", [] { open_site(21004, show_mine_challenge); }),

    tour.visit("territory_event", [] { open_site(71001, show_common_box); }),
    tour.visit("territory_spring", [] { open_spring(show_common_box); }),
    tour.visit("territory_spring_sleep", [] { open_spring(show_spring_sleep); }),
    tour.visit("territory_buffs", [] { open_spring([](const LandItemData&) { tap("Button_buff"); }); }),
    tour.visit("territory_market", [] { open_site(41001, show_market), tap("Button_add"); }),
    tour.visit("territory_merchant", [] { open_won(71007, 1, show_event_reward); }),
    tour.visit("territory_wanderer", [] { open_won(71005, 0, show_wanderer); }),
    tour.visit("territory_inn", [] { enter_territory(), open_system(SID_INN); }),
    tour.visit("territory_dish", [] { enter_territory(), open_order(); }),
    tour.visit(
        "territory_cooking_bar", [] { enter_territory(), open_order(), tap("Button_cook"); }, 3),
    tour.visit("territory_cooking",
               [] { enter_territory(), open_order(), tap("Button_cook"), pass(3.8), tap("Button_finish"); }),
    tour.visit("territory_events",
               [] {
                   for (int day = 0; day < 7 && !get_modoule_openSt(SID_CHAMPION); ++day)
                       pass_days(stand_in()), pass(3);
                   pass(kMorning);
                   // Read only after all the waiting above, since the window below is built around
                   // it. Taken earlier, it could be over before the territory is shown.
                   const auto now = static_cast<int32_t>(now_seconds());
                   // The event runs from a minute before to a minute after that moment, 120
                   // seconds in all. The lambda holds a copy of the time, so the window stays put
                   // however late it is asked for.
                   set_act_time(ACT_XUNS_ID, [now] { return TimeWindow{now - 60, now + 60}; });
                   enter_territory();
                   tap("upBtn");
               }),
};

}  // namespace
