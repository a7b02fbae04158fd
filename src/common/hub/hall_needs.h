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
///     hall_needs().create_festival_view = [] { show_view(Layer::Main, make_node<…>()); };
struct HallNeeds {
    using Call = std::function<void()>;

    // Gifts and events: their windows,
    Call create_rank_svr_view = soon("开服排行");
    Call create_festival_view = soon("节日庆典");

private:
    static Call soon(const char* name);
};

inline HallNeeds& hall_needs() { return session().get<HallNeeds>(); }
