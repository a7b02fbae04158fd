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
};
LevelSkip check_jump_bat_main();

/// The same for other numbers than the player's.
LevelSkip check_level_skip(int32_t passed, double power, int32_t server_day);
