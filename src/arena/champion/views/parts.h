#pragma once

#include <optional>

#include "common/cells/head_cell.h"
#include "common/kit/kit_parts.h"
#include "protocol/champion.h"
#include "ranking/collector.h"

// What the tournament's screens share; their templates are in the arenas' pieces.

/// Calls back while the view is shown: when the model has changed, and when names and faces have come.
void watch_champion(Node& view, std::function<void()> redraw);

/// Name and face by the player's card; both are empty until that has come.
void show_contestant(PlayerIconNode& head, Label& name, int64_t player);

/// "contestant"
struct Contestant {
    PlayerIconNode* head;
    Label *name, *power;
    Widget* power_line;
    Image* mark;
    void bind(Binder& b) {
        b("IconNode", head)("Label_name", name)("Label_power", power)("power", power_line)("Image_win", mark);
    }
    /// Without `won` the match is undecided.
    void show(int64_t player, std::optional<int64_t> combat_power = {}, std::optional<bool> won = {});
};

/// "versus": the two of a match.
struct Versus {
    Contestant left, right;
    void bind(Binder& b) { b("Panel_left", left)("Panel_right", right); }
    void show(const ChampionMatch& match);
};

/// "phase": what the round is doing, and for how long.
struct PhaseClock {
    Label *state, *time, *wait;
    void bind(Binder& b) { b("Label_state", state)("Label_time", time)("Label_wait", wait); }
    void show();
};

/// "unopened": covers a tab that has nothing to show, and says when it will.
struct SSUnopen {
    enum class Over { Betting, OwnBattles };
    Widget *whole, *waiting;
    Label *status, *time, *arena_rank;
    Button *go_betting, *go_arena;
    void bind(Binder& b);
    void show(Over tab);
};

void leave_for_arena();
Ranking last_season_ranking();  // scored by wins
