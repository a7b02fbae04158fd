#pragma once

#include <string>
#include <string_view>

#include "protocol/battle.h"

/// What the makers of the game are told of a battle's message; `post_to_report` tells them.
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
