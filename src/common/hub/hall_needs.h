#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "base/owner.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/unlock_tip.h"
#include "tables/system_ids.h"

/// What the hall's bars, menus and tabs ask of the features: all that can't go
/// by the hub, since it has no system id or wants an answer. A feature puts its answers in when it joins the game;
/// until then there are plain ones:
///
///     hall_needs().create_supertq_view = [] { show_view(Layer::Main, make_node<…>()); };
struct HallNeeds {
    using Call = std::function<void()>;
    using Question = std::function<bool()>;

    // Gifts and events: their windows,
    Call create_supertq_view = soon("超级特权");
    Call create_tqmonth_view = soon("特权订阅");
    Call create_yjcard_view = soon("终身特权");
    Call create_view_daily_pay = soon("每日累充");
    Call createMRJXGiftView = soon("每日精选");
    Call create_rank_svr_view = soon("开服排行");
    Call create_festival_view = soon("节日庆典");
    // what decides on their buttons in the left menus,
    Question is_chzhu_open = no;             // a boost runs
    Question is_milicn_join_city_menu = no;  // the battle pass takes the chaos hero's place
    Question checkLimitGiftViewIsOpen = no;
    // and their questions to the server, when a new day has begun or a button has come.
    Call updateGiftData = nothing;

private:
    static Call soon(const char* name);
    static bool no() { return false; }
    static void nothing() {}
};

inline HallNeeds& hall_needs() { return session().get<HallNeeds>(); }
