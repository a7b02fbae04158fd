#pragma once

#include <functional>

#include "base/owner.h"

/// What the hall's bars, menus and tabs ask of features that have no system id to be opened by, or know something that
/// the hall doesn't. A feature puts its answers in when it joins the game; until then there are plain ones:
///
///     hall_needs().create_supertq_view = [] { show_view(Layer::Main, make_node<…>()); };
struct HallNeeds {
    using Call = std::function<void()>;
    using Question = std::function<bool()>;

    HallNeeds();

    // Windows. Each says that it is still being built.
    Call create_GMView;        // commands for game masters
    Call create_supertq_view;  // the super privilege,
    Call create_tqmonth_view;  // those of a month,
    Call create_yjcard_view;   // and those for ever
    Call create_view_daily_pay;
    Call createMRJXGiftView;  // the day's selection

    // What decides on the buttons of the left menus. No, to all of them.
    Question is_chzhu_open;             // a boost runs
    Question is_milicn_join_city_menu;  // the battle pass takes the chaos hero's place
    Question checkLimitGiftViewIsOpen;

    // A new day has begun, or a button has come: events, welfare and gifts ask the server for what they show.
    Call updateActData, updateFuLiData, updateGiftData;
};

inline HallNeeds& hall_needs() { return session().get<HallNeeds>(); }
