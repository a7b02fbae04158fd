#pragma once

#include <functional>

#include "protocol/battle.h"

class StandIn;
struct Account;

/// What a feature says about its battles. The servers give each allowed battle a number, and take one report for it;
/// a report with any other number is refused before the feature hears of it. Each of the three may be left out.
struct BattleAnswers {
    /// Whether it may begin; the place to take a ticket.
    std::function<BattleCode(const BatMsgCSStart&)> start;
    /// Whether the report counts. What it pushes goes out before the reply.
    std::function<BattleCode(const BatMsgCSStart& begun, const BatMsgCSOver& end)> check;
    /// What follows from a report that counts, won or not. What it pushes goes out after the reply.
    std::function<void(const BatMsgCSStart& begun, const BatMsgCSOver& end)> over;
};

/// Battles that nobody answers for are allowed, and bring nothing.
void on_battle(StandIn& servers, BattleCopy type, BattleAnswers answers);
/// For one of the client's kinds of battle, where several share a type. It goes before the type's answers.
void on_battle_kind(StandIn& servers, int32_t kind, BattleAnswers answers);

/// Also a good seed for a battle that the servers play by themselves.
int64_t next_battle_number(Account& account);
