#pragma once

#include "battle/world/world.h"
#include "common/hub/hub.h"
#include "common/hub/server_day.h"
#include "common/popups/reward_window.h"
#include "device/settings.h"
#include "player/events.h"
#include "standin/resets.h"
#include "standin/territory/land.h"
#include "tables/double_reward/ids.h"
#include "tables/item_kinds.h"
#include "territory/events.h"
#include "territory/registry.h"
#include "tests/game_test.h"

inline constexpr int32_t kWarrant = 100008, kCityPlans = 102014;
inline constexpr double kSlowestNews = 9;  // seconds until any server has told how a site stands; pass() doesn't wait

class LandTest : public GameTest {
public:
    Land& land = account.of<Land>();

    /// Until every site stands.
    void enter_land(const std::function<void()>& prepare = {}) {
        enter(prepare);
        // Whichever rewards are doubled today, he has been told.
        for (const int32_t event : {ACT_DOUBLE_ID1, ACT_DOUBLE_ID2, ACT_DOUBLE_ID3})
            LCSetUserCfgInt("first_" + std::to_string(event), get_server_day());
        tap("btmBTN/lordBTN");
        pass(1);
    }

    /// As a row of a window sends the leader there.
    static void go_to(int32_t site) {
        events().raise(EVN_FIND_BUILD, site);
        ASSERT_TRUE(wait_for("LordBuildDetail"));
        pass(0.4);
    }
    static void open_site(int32_t site, std::string_view button = "Button_battle") {
        go_to(site);
        tap("LordBuildDetail/" + std::string(button));
        pass(0.3);
    }

    /// A site's buttons are grey until the servers have told how it stands.
    static void await(std::string_view button) {
        ASSERT_TRUE(wait_until([button] { return find(button) && !dimmed(button); })) << button;
    }

    /// From the site's window to the map.
    static void fight(bool won = true) {
        tap("Button_challenge");
        pass(0.6);
        tap("btnStart");
        ASSERT_TRUE(wait_for("btnFast"));
        wait_until([] { return !find("StartAni"); });
        GetBattleWorld("batCpy")->ntf_debug_finish(won);
        const char* result = won ? "OverVictory" : "OverDefeat";
        ASSERT_TRUE(wait_for(result));
        pass(2.1);
        for (int i = 0; i < 5 && (find(result) || is_reward_window_show()); ++i) tap_outside(), pass(0.5);
        ASSERT_TRUE(wait_for("SCNlordBTN"));
    }
};
