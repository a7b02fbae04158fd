#pragma once

#include <functional>
#include <optional>

#include "battle/course/result.h"

/// Who has done how much in a battle: damage, kills and healing as numbers and bars.

/// Fills a row with so many slots, the units in the first ones. `mvp`: the first one gets the mark.
void show_out_slots(Node& row, size_t slots, std::span<const QvBatInf> units, const QvBatOutScale& scale,
                    bool mvp = false);

struct QvBatOutArgs {
    BattleOutcome mResult = BATTLE_RESULT_LOSE;
    bool mbPlyPK = false;  // both sides, one kind of unit at a time; else all of the player's at once
    QvBatOutSum mMinAll, mOthAll;
    std::optional<ArenaResultSide> mPlyTgT;
};
/// Opens the panel, in place of one that is open. `closed` is called however it goes.
void create_battle_outs(const QvBatOutArgs& battle, std::function<void()> closed = {});
