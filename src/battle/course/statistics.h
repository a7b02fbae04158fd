#pragma once

#include <span>
#include <vector>

#include "battle/sim/battle_inf.h"
#include "battle/world/news.h"

class Json;

/// How a battle went.
struct BattleTally {
    BattleOutcome mBatRlt = BATTLE_RESULT_ERR;  // until it is decided
    std::vector<QvBatInf> mBatInfA, mBatInfB;   // the player's units, and the other side's
    BattleTotals mOthers;
};

inline double get_total_harm(const QvBatInf& unit) { return unit.mComDmg + unit.mSklDmg + unit.mAtkDmg; }

// Records as reports and settings hold them.
Json battle_inf_json(const QvBatInf& unit);
Json battle_inf_json(std::span<const QvBatInf> units);
QvBatInf read_battle_inf(const Json& unit);

/// Percent of a bar for one point of damage, one kill and one point of healing: the best fills his.
struct QvBatOutScale {
    double mfPerDmg = 0, mfPerKil = 0, mfPerTra = 0;
};

/// One side's records, sorted for the result's panels.
struct QvBatOutSum {
    double allPwr = 0;
    double maxDmg = 0, maxKil = 0, maxTra = 0;     // the best of all units,
    double heroDmg = 0, heroKil = 0, heroTra = 0;  // and of the heroes
    std::vector<QvBatInf> heroInf;                 // the most damage first
    std::vector<QvBatInf> leadInf, armyInf, archInf, builInf;
    QvBatOutScale PerInf, PerHero;
};
QvBatOutSum make_battle_out_inf(std::span<const QvBatInf> units);
/// Both sides' bars are measured against the best unit of either.
void to_pvp_battle_out_inf(QvBatOutSum& mine, QvBatOutSum& theirs);

/// The player's side in the last battle. In debug mode it is kept across starts.
struct LastBattle {
    double seconds = 0;
    std::vector<QvBatInf> g_bat_inf;
};
void copy_battle_inf(double seconds, std::vector<QvBatInf> units);
const LastBattle& load_battle_inf();
void show_battle_inf();  // as a table over the whole screen
