#pragma once

#include <array>
#include <optional>
#include <string>

#include "protocol/champion.h"

// The tournament's arithmetic. Its 63 matches are numbered round by round: three rounds in eight groups, then three
// among the groups' winners.

inline constexpr int32_t kChampionGroups = 8, kChampionRounds = 6, kFirstFinalRound = 4;

int32_t getEndIndex(int32_t round);  // its last match; 0 before the first round
int32_t getBeganIndex(int32_t round);
std::string round_name(int32_t round);

/// A group's seven matches, or the final's, in the order of G_INDEX.
std::array<int32_t, 7> matches_of_group(int32_t group, bool final);

/// Where a match lies among a bracket's 15 slots, from 1.
struct BracketSlots {
    size_t a, b, winner;
};
inline constexpr std::array<BracketSlots, 7> G_INDEX{
    {{1, 5, 9}, {2, 6, 10}, {3, 7, 11}, {4, 8, 12}, {9, 11, 13}, {10, 12, 14}, {13, 14, 15}}};

struct ChampionRules {
    int64_t WAIT_TIME = 0, GUESS_TIME = 0, BATTLE_TIME = 0;  // minutes
    int32_t MAX_BET = 0;
    double WIN_MUL = 0, LOST_BACK = 0;  // what a won bet is multiplied by; the share of a lost one that comes back
    int32_t SPORTS_ID = 0;              // the coin that ranks are paid in

    int64_t first_round_at(const ChampionState& season) const { return season.mStartTime + WAIT_TIME * 60; }
    /// When the betting or the fighting that is going on ends.
    std::optional<int64_t> phase_end(const ChampionState& season) const;
    double gain_of(int32_t bet) const { return bet * (WIN_MUL - 1); }
    double loss_of(int32_t bet) const { return bet * (1 - LOST_BACK); }
};
ChampionRules champion_rules();

int32_t support_percent(int32_t for_a, int32_t for_b);  // of A
std::string coins_text(double coins);                   // 80, 12.5
std::string season_hours(int64_t start);                // 3.14 18:50-19:10
std::string champion_time_left(int64_t seconds);        // 1天1小时, 2小时, 00:02:05
