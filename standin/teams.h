#pragma once

#include <optional>

#include "battle/sim/match.h"
#include "standin/account.h"

// Who fights when the server plays a battle by itself. It knows levels and grades, not what heroes wear.

/// None where the player has no such formation.
std::optional<BattleTeam> team_of(const Account& account, int32_t battle_kind, int32_t formation,
                                  int32_t purpose = TEAM_FOR_ATACK);
/// One of his teams, stronger by as much as gear, temple and runes add to the power that his client reports.
BattleTeam with_his_gear(const Account& account, BattleTeam team);

BattleTeam::Member hero_at_level(int32_t unit, int32_t player_level);  // as all of a neighbour's heroes are
BattleTeam team_at_level(int64_t player, int32_t player_level);

/// Always the same for one neighbour, and stronger the higher their level. None for a stranger.
std::optional<BattleTeam> team_of_neighbour(Account& account, int64_t neighbour);
std::optional<BattleTeam> team_of_robot(int32_t robot);  // none where the table has no such one
