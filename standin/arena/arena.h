#pragma once

#include <map>
#include <set>
#include <vector>

#include "protocol/champion.h"
#include "protocol/score_arena.h"

class StandIn;
struct Account;

inline constexpr int64_t kRobotIds = 11'000'500;  // a robot's id as a player is this and its number

/// What the arena and the score arena both keep.
struct Ladder {
    int32_t score = 0;
    int32_t battles = 0;                // 0: the player stands in no ranking
    std::map<int64_t, int32_t> shifts;  // what others have won from him or lost to him
    std::vector<ArenaRecord> records;   // the oldest first
};

struct NormalArena {
    static constexpr int32_t kFreeTries = 3;
    Ladder ladder{.score = 1'000};
    int32_t free_tries = kFreeTries, this_week = 0, joined = 0;
    int32_t offer = 0;        // counts the sets of opponents
    int32_t attacks_due = 0;  // by neighbours; they are fought when the player looks
};

struct ScoreArena {
    Ladder ladder;
    int32_t high_score = 0, team_score = 0, matches = 0;
    std::map<int32_t, int32_t> hero_points;
    std::set<int32_t> claimed;
};

/// Its clock runs from the first time that the player asks about it, so that nobody else waits for 63 duels.
struct Tournament {
    static constexpr int32_t kLikes = 3;
    /// Where it stands then: 0 before the season, 1 waiting, 2 to 7 the betting of a round, 8 the season's end.
    int32_t first_phase = 2;
    bool favourites_win = false;  // by their power and without duels, which take a second for a round

    ChampionState state;
    std::map<int32_t, ChampionMatch> matches;
    std::vector<ChampionBet> bets;
    std::vector<ChampionRank> last_ranking;
    int32_t best_rank = 0, coins = 0, likes_left = kLikes;
};

/// The attacks that are due; each was fought some time ago.
void fight_attacks_due(StandIn& servers);

/// A season of its own, played up to such a phase.
void begin_tournament(StandIn& servers, int32_t phase);
