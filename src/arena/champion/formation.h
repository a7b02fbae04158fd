#pragma once

#include "battle/course/opponent.h"
#include "protocol/champion_team.h"

/// A contestant's formation as an opponent who can be put on the field.
QvPlayerTeam contestant_team(int64_t player, const ChampionFormation& formation);
