#pragma once

#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/popups/reward_window.h"
#include "standin/activity/rounds.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/till.h"
#include "tables/item_kinds.h"
#include "tests/paying_test.h"

/// The veteran in the hall, on a day on which an event runs.
class EventTest : public PayingTest {
public:
    void enter_during(int32_t system) {
        enter();
        pass_to_event(servers, system);
        let_client_notice();
    }
    void next_day() {
        pass_days(servers);
        let_client_notice();
    }
    static void let_client_notice() { pass(5); }

    static void open_event(int32_t system, int32_t page = 0) {
        get_main_ctrl().open_window(system, page);
        pass(0.8);
    }
    void set_owned(int32_t item, int64_t count) {
        change_item(servers, item, static_cast<int32_t>(count - count_held(account, item)));
        pass(0.2);
    }
    static bool sit_out_show() { return wait_until(is_reward_window_show) && close_rewards(); }
    void tap_twice(std::string_view path) {
        servers.trouble.late = 1;
        tap(path);
        tap(path);
        servers.trouble.late = 0;
    }
};
