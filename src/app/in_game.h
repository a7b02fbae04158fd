#pragma once

#include "base/owner.h"

/// Whether the player is in the game world: from the world's first fetch until its end, or until the game server is
/// given up. Heartbeats, online reports and the world's own work go by it.
struct InGame {
    bool on = false;
    double g_ReportN = 0;  // when the next online report is due
};
inline constexpr double g_RepPiece = 1800;  // seconds between two of them

inline InGame& in_game() { return session().get<InGame>(); }
