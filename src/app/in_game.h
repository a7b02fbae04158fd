#pragma once

#include "base/clock.h"
#include "base/owner.h"

/// Whether the player is in the game world: from the world's first fetch until its end, or until the game server is
/// given up. Heartbeats, online reports and the world's own work go by it.
struct InGame {
    bool on = false;
    double g_ReportN = 0;  // when the next online report is due, by the steady clock
};
inline constexpr double g_RepPiece = 1800;  // seconds between two of them

inline InGame& in_game() { return session().get<InGame>(); }
/// The next report comes half an hour from now.
inline void begin_online_reports() { in_game().g_ReportN = game_clock().steady() + g_RepPiece; }
