// The campaign: stage by stage, or in a jump for who has outgrown them.

#include "standin/bag.h"
#include "standin/battles.h"
#include "standin/deeds.h"
#include "standin/teams.h"

namespace {

/// What a won battle brings; later stages bring more.
std::vector<ItemCount> prize(const Account& account) {
    const int64_t stage = account.main_stage;
    return {{ITM_MY_GOLD, 800 + 60 * stage}, {ITM_MY_EXP, 40 + 3 * stage}, {ITM_MY_TRAVEL, 100 + 10 * stage}};
}

/// The player's hand and what the heroes wear make a battle another one than the server's, so a win always counts. But
/// one that the team doesn't get with thrice its strength points to a fault in the client, and is worth a line.
void doubt_win(const Account& account, int32_t formation, int64_t number) {
    const int32_t stage = account.main_stage + 1;
    std::optional<BattleTeam> team = team_of(account, BAT_KND_MAIN, formation);
    if (!team) return;
    team->strength = 3;
    if (play_stage(stage, *team, static_cast<uint64_t>(number)).result == BattleResult::lose)
        log_line("StandIn", {{"stage", stage}}, "unlikely win");
}

}  // namespace

void answer_campaign(StandIn& servers) {
    Account& account = servers.account;

    const auto start = [&](const BatMsgCSStart& ask) {
        const auto* main = std::get_if<QvBatMainStartMsgArg>(&ask.mStarArg);
        return main && main->mIdStage != account.main_stage + 1 ? BATTLE_RET_SYSDATA : BATTLE_RET_SUCCESS;
    };
    const auto over = [&](const BatMsgCSStart& begun, const BatMsgCSOver& end) {
        did(servers, Deed::StageFought);
        if (end.mVictory != BATTLE_RESULT_WIN) return;
        give(servers, prize(account), BATTLE_ADD);
        doubt_win(account, begun.mTeamID, end.mBatUID);
        did(servers, Deed::StageWon, 1, ++account.main_stage);
    };
    on_battle(servers, eBATTLE_COPY_MAIN, {.start = start, .over = over});
    servers.on([&](const BatMsgCSJump& ask) {
        if (ask.mStage > account.main_stage) {
            const int32_t before = std::exchange(account.main_stage, ask.mStage);
            did(servers, Deed::StageWon, ask.mStage - before, ask.mStage);
        }
        return BatMsgSCJump{0, ask};
    });
}
