#include "standin/battles.h"

#include "standin/deeds.h"
#include "standin/server.h"

namespace {

struct BattleKinds {
    std::map<int32_t, BattleAnswers> by_type, by_kind;

    const BattleAnswers& of(const BatMsgCSStart& battle) {
        const auto own = by_kind.find(battle.mIdOfSys);
        return own != by_kind.end() ? own->second : by_type[battle.mSvrBat];
    }
};

struct BattlesBegun {
    int64_t last_number = 0;
    std::map<int64_t, BatMsgCSStart> unreported;
};

BatMsgSCStart begin_battle(StandIn& servers, const BatMsgCSStart& ask) {
    BatMsgSCStart reply{ask.mUid, 0, ask.mTeamID, ask.mSvrBat, ask.mIdOfSys};
    if (const auto& start = servers.part<BattleKinds>().of(ask).start) reply.mCode = start(ask);
    if (reply.mCode != BATTLE_RET_SUCCESS) return reply;
    reply.mBatUID = next_battle_number(servers.account);
    auto& unreported = servers.account.of<BattlesBegun>().unreported;
    // One that was left unfinished can't be reported later, when it would count for the next stage.
    std::erase_if(unreported, [&](const auto& older) { return older.second.mIdOfSys == ask.mIdOfSys; });
    unreported[reply.mBatUID] = ask;
    return reply;
}

void end_battle(StandIn& servers, const BatMsgCSOver& end) {
    BatMsgSCOver reply{end.mUid, end.mBatUID, end.mSvrBat, end.mIdOfSys, end.mRewType, end.mVictory};
    const auto known = servers.account.of<BattlesBegun>().unreported.extract(end.mBatUID);
    if (!known || known.mapped().mSvrBat != end.mSvrBat) {
        reply.mCode = BATTLE_RET_NOBATTLE;
        return servers.push(reply);
    }
    const BatMsgCSStart& begun = known.mapped();
    const BattleAnswers& answers = servers.part<BattleKinds>().of(begun);
    if (answers.check) reply.mCode = answers.check(begun, end);
    servers.push(reply);
    if (reply.mCode != BATTLE_RET_SUCCESS) return;
    if (answers.over) answers.over(begun, end);
    did(servers, Deed::BattleFought, 1, begun.mIdOfSys);
    if (end.mVictory == BATTLE_RESULT_WIN) did(servers, Deed::BattleWon, 1, begun.mIdOfSys);
}

}  // namespace

void on_battle(StandIn& servers, BattleCopy type, BattleAnswers answers) {
    servers.part<BattleKinds>().by_type[type] = std::move(answers);
}

void on_battle_kind(StandIn& servers, int32_t kind, BattleAnswers answers) {
    servers.part<BattleKinds>().by_kind[kind] = std::move(answers);
}

int64_t next_battle_number(Account& account) { return ++account.of<BattlesBegun>().last_number; }

void answer_battles(StandIn& servers) {
    servers.on([&](const BatMsgCSStart& ask) { return begin_battle(servers, ask); });
    servers.on([&](const BatMsgCSOver& end) { end_battle(servers, end); });
}
