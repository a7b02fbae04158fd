#pragma once

#include <string>
#include <vector>

#include "battle/sim/waves.h"
#include "tables/battle_config.h"

struct CopyBatCsv;

/// Where a battle is fought. Hosts say it before anybody stands there; it lasts as long as the world.
struct WorldField {
    struct Side {          // heights
        float castle = 0;  // where it is attacked,
        float move = 0;    // and how far units can walk towards it
    };
    Side own{530, 530}, other{1660, 1760};
    float reach = 1e9f;  // enemies above this can't be attacked, unless they have a castle
    std::string ways;    // a picture of where one can walk; everywhere without it
};

/// Enemies from a file.
struct BattleWaveGroup {
    double mCpyDiff = 1;   // how strong they are,
    int32_t mGuaiNum = 0;  // and how many; 0: as the file says
    std::string mGuaiFile;
};

/// All that a battle is, apart from those whom its host places. What isn't said is as in a plain fight.
///
///     world.prepare({.clock = 60, .strength = 1.5, .waves = {{.mGuaiFile = "tables/cfgPVE/waves/main/s1.csv"}}});
struct WorldSetup {
    // The rules; `BattleSetup` tells of them
    BattleEnd ends = BATEND_CLEAR;
    double clock = 180, delay = 0;
    bool players = false, challenge = false;
    FavouredRace favoured;

    // Who comes
    double strength = 1;                 // of all enemies: their rows times this
    std::vector<WaveItem> enemies;       // named one by one,
    std::vector<BattleWaveGroup> waves;  // or in files: side by side, in a challenge one after the other
    double waves_after = 0;              // so many seconds later than those say
    struct Boss {                        // see `BossRounds`
        std::string rounds, behaviour;   // its tables
        int32_t round = 0;               // the one that it begins with,
        double value = 0;                // and with how much life or time
    } boss;
    std::string map;  // of a tower defence

    // What remains of it
    int32_t drops = 0;  // percent of the enemies leave gold; bosses always a chest
    bool records = true;
    int32_t stage = 0;  // for those who look for faults
};

/// The monsters that open a copy battle: those of its show file, or the stage's number, spelled by monsters.
void push_show_monster(const CopyBatCsv& copy, int32_t stage, WorldSetup& setup);
