#pragma once

#include <cstdint>

/// The next main stage, and whether the player is so much stronger than it that he may skip a few: up to the one before
/// the next tenth, which he has to fight.
struct LevelSkip {
    bool mbJump = false;  // offered now
    int32_t mNextLv = 1;  // the stage to fight
    int32_t mJumpLv = 0;  // the one that counts as passed after the skip; 0 without one
    double mAddDif = 0;   // how much harder the next stage is for who is ahead of the world's level; a whole number
    double mWldDif = 1;   // its difficulty with that
    double mRndDif = 1;   // and with what the player's power changes about it: the enemies' strength
    double mPlyPwr = 0;   // the combat power that decided
    int32_t mDaySvr = 0;

    // How it was decided, where a skip was possible
    double mCheckRDif = 0;  // the tenth stage's difficulty,
    double mCheckPS = 0;    // how many times ten of it the power has to be,
    double mCompare = 0;    // and how many it is
};
LevelSkip check_jump_bat_main();

/// The same for other numbers than the player's.
LevelSkip check_level_skip(int32_t passed, double power, int32_t server_day);

/// Whether `skip.mPlyPwr` has outgrown this stage. Says into `skip` why.
bool check_this_main_level(int32_t stage, LevelSkip& skip);

// A stage's difficulty, step by step

double cal_main_level_diff(int32_t stage);  // by the tables
struct WorldDiff {
    double mDifWorld = 1, mDifAdd = 0;  // in all, and what the world's level adds
};
/// Stages beyond the world's level on that day count as higher ones.
WorldDiff cal_main_world_diff(int32_t stage, int32_t server_day);
/// Lower for who is stronger than the stage, higher for who is weaker.
double cal_main_round_diff(int32_t stage, double world_difficulty, double power);
