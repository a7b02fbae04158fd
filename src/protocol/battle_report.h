#pragma once

#include <string>
#include <string_view>

#include "protocol/battle.h"

/// What the makers of the game are told of a battle, right after the message about it has gone out:
///
///     const BattleReport report = report_of(start);
///     post_report_data(report.mMyKey, report.mMyValue, report.mOtherArgs);
struct BattleReport {
    std::string_view mMyKey;
    std::string mMyValue;    // the kind of battle
    std::string mOtherArgs;  // JSON
};

BattleReport report_of(const BatMsgCSStart& start);
BattleReport report_of(const BatMsgCSOver& over);
BattleReport report_of(const BatMsgCSJump& jump);
/// `joined`: how many arena battles the player has fought.
BattleReport report_of(const ArenCSJump& jump, int32_t joined, int32_t system);
