#pragma once

#include "base/json.h"
#include "battle/sim/match.h"
#include "standin/arena/arena.h"
#include "tables/arena/rewards.h"

// What the handlers of both arenas and of the tournament share. An `arena` is its kind of battle.

Ladder& ladder_of(Account& account, int32_t arena);
void rank_ladder(StandIn& servers, int32_t arena, int32_t best, int32_t least);

/// A neighbour with his score in the ranking, or a robot with about the player's.
ArenaUser rival(StandIn& servers, int32_t arena, int64_t id);
/// Those who are closest to the player's score, other ones at each turn.
std::vector<int64_t> neighbours_near(StandIn& servers, int32_t arena, int32_t turn, size_t count);
int64_t robot_near(const Account& account, int32_t turn);  // of about his power; 0 where there are none

/// Who fights in the player's absence: his defence for that kind, else the one on his wall.
BattleTeam own_team(const Account& account, int32_t arena);

struct FoughtDuel {
    int64_t battle = 0, other = 0;
    bool won = false;
    Json points;  // the player's, as records show them
    int64_t time = 0;
};
void record_duel(Account& account, int32_t arena, const FoughtDuel& duel);
/// For a duel that no client has fought, and so reported.
void keep_details(const Account& account, int64_t battle, const std::vector<BattleRecord>& own,
                  const std::vector<BattleRecord>& other);
void mail_rank_reward(StandIn& servers, int32_t rank, const RankRanges& ranges);

void answer_normal_arena(StandIn& servers);
void answer_score_arena(StandIn& servers);
void answer_tournament(StandIn& servers);
