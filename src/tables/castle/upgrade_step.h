#pragma once

#include <cstdint>
#include <vector>

#include "base/cells.h"

/// What has to have grown before something else may.
struct StepLimit {
    enum Kind {
        None,
        Castle,
        Archers,
        Temple,   // the level that the temple shares out
        Hall,     // the temple's own, after its breakthrough
        Command,  // a leader's: named only while it holds him back
    } kind = None;
    int32_t level = 0;
};

/// The next level of anything that grows, as the tables have it. Its window, its red dot and the stand-in server all
/// ask the same one, so they can't disagree.
struct UpgradeStep {
    std::vector<ItemCount> costs;
    StepLimit limit;
    bool at_top = false;   // there is no next level
    int32_t unjudged = 0;  // a cost that is shown, but that only the server looks at

    enum Verdict { Ready, Short, Limited, Top };

    // For the player as he is now
    Verdict verdict() const;
    bool ready() const { return verdict() == Ready; }
    bool limited() const;
    int32_t missing_item() const;  // of several the last, which is the rarer one; 0: none
};

// Each from the level that the player has now; 0 for a unit that is still locked
UpgradeStep castle_step(int32_t level);
UpgradeStep archer_step(int32_t level);
UpgradeStep building_step(int32_t building, int32_t level);
UpgradeStep army_step(int32_t army, int32_t level);
UpgradeStep leader_step(int32_t leader, int32_t level, int32_t command_level);
UpgradeStep command_step(int32_t leader, int32_t command_level);

/// The castle's next step with the gold for all levels up to the next ten: what its red dot waits for.
UpgradeStep castle_stage_step(int32_t level);
