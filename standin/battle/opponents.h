#pragma once

#include <optional>

#include "protocol/hero.h"
#include "standin/account.h"

// Who defends a neighbour: the team of `team_of_neighbour`, placed as a player would.

/// None for a stranger.
std::optional<QvTeamDT> defence_of(Account& account, int64_t neighbour, int32_t battle_kind);
/// A hero of that formation; none for any other id.
std::optional<UserHeroRecord> defender_of(Account& account, int64_t neighbour, int64_t hero);
std::optional<int32_t> building_level_of(Account& account, int64_t neighbour, int32_t building);
