#pragma once

#include <functional>
#include <vector>

#include "battle/sim/battle.h"

/// A battle played to its end without anybody watching: for the stand-in server, for tests and for balancing.

/// Who stands on a castle.
struct BattleTeam {
    struct Member {
        int32_t unit = 0, level = 1, grade = 1;
    };
    std::vector<Member> heroes;  // up to six, by place; unit 0 where nobody stands
    std::vector<Member> armies, buildings;
    Member leader;
    int32_t command = 1;
    int32_t castle_level = 1, archer_level = 1;
    int32_t archers = 20;
    double strength = 1;     // makes all of them stronger or weaker, to try what a power is worth
    bool backwards = false;  // in a duel its warriors stand behind, to try what placing is worth
};

/// Each of the archers' first levels brings one more of them.
constexpr int32_t archers_at(int32_t level) { return within(level, 1, 20); }

/// These heroes on a castle, all raised to what a main stage expects.
BattleTeam team_for_stage(int32_t stage, const std::vector<int32_t>& heroes);

/// Gives it the leader, buildings and armies that players have by the time that they come to a stage, and raises all of
/// them anew: together they have about the power that the stage expects.
void add_company(BattleTeam& team, int32_t stage);

/// Six heroes as players put them together, other ones for each seed: somebody to hold, to shoot, to cast and to mend.
std::vector<int32_t> mixed_heroes(uint64_t seed);
/// The same wall with heroes of other jobs where those of one stood.
std::vector<int32_t> without_job(std::vector<int32_t> heroes, int32_t job, uint64_t seed);

// Combat power, as the player is shown it.
double power_of_stage(int32_t stage);
double power_of(const BattleTeam& team);
BattleTeam with_power(BattleTeam team, double power);  // by its `strength`

/// The team of somebody who has just come to a stage, with this share of the power that it expects.
BattleTeam usual_team(int32_t stage, const std::vector<int32_t>& heroes, double share = 1);

struct MatchOutcome {
    BattleResult result = BattleResult::none;
    double seconds = 0;
    double castle = 0;  // share of its life that is left
    std::vector<BattleRecord> records, foe_records;
    bool won() const { return result == BattleResult::win; }
};

/// Puts a team on a side's castle, ready to fight.
void place_team(Battle& battle, uint8_t side, const BattleTeam& team);

/// Who can take blows comes first.
std::vector<BattleTeam::Member> front_to_back(std::vector<BattleTeam::Member> heroes);
/// Puts its heroes, leader and armies in front of the castle instead, as players place them against each other.
void place_in_front(Battle& battle, uint8_t side, const BattleTeam& team);

/// Prepares a tower-defence map with its waves. False when there is no such map.
bool prepare_tower(Battle& battle, const std::string& map);

/// Plays tower defence as people do: the leader stands on the road, and whenever there is gold enough for it, the next
/// hero or building takes one of the map's points.
class TowerPlayer {
public:
    TowerPlayer(Battle& battle, const BattleTeam& team);
    void stepped();  // after each step; or, for who hears of them otherwise:
    void earn(int32_t gold);
    void lose(int32_t lives) { lives_ -= lives; }
    int32_t gold() const { return gold_; }
    int32_t lives() const { return lives_; }

private:
    static constexpr int32_t kPrice = 100;

    Battle& battle_;
    int32_t gold_ = 0, lives_ = 20;
    const BattleTeam team_;
    std::vector<BattleTeam::Member> waiting_;
    std::vector<BattlePoint> free_;
};

/// Prepares a fight against a boss that comes in rounds; its deeds have the same name with _acts.
void prepare_boss(Battle& battle, const std::string& table);

/// Prepares a main stage with its waves. False when the tables don't have it.
bool prepare_stage(Battle& battle, int32_t stage, double player_power);

/// A leader enters half a second after the start, and armies one second after each other.
struct TimedEntry {
    double seconds;
    BattleEntry entry;
};
std::vector<TimedEntry> entries_of(const BattleTeam& team);

/// `watches` is called before each step, for somebody who uses the heroes' skills by hand.
MatchOutcome play_to_end(Battle& battle, const BattleTeam* enters = nullptr, const std::function<void()>& watches = {});
MatchOutcome play_stage(int32_t stage, const BattleTeam& team, uint64_t seed);
MatchOutcome play_duel(const BattleTeam& attacker, const BattleTeam& defender, uint64_t seed);
