#pragma once

#include <string>

#include "battle/course/opponent.h"

// For those who make robots and try formations: the placed team as text, and as one's own opponent.

/// "slot,x,y|" for each member, as the robots' table has them.
std::string make_clicpboard_str(const QvBatTeam& team, int32_t kind);
std::string make_clicpboard_str(const QvBatTeam& team);  // heroes, leader, armies and buildings, with tabs between

void copy_team_to_top(const QvBatTeam& team);  // into this device's settings
/// That team takes the place of his defence, with the player's own units, castle and archers.
void load_local_player(int32_t battle_kind, QvPlayerTeam& opponent);
