#include "protocol/battle/report.h"

#include "base/json.h"

namespace {

using Fields = Json::Fields;

// What each kind of battle adds. Some names are older than what they stand for.

Fields fields_of(const std::monostate&) { return {}; }
Fields fields_of(const QvBatMainStartMsgArg& a) { return {{"IdStage", a.mIdStage}}; }
Fields fields_of(const QvBatLordStartMsgArg& a) { return {{"LordID", a.mLordID}}; }
Fields fields_of(const QvBatTowerStartMsgArg& a) { return {{"TowerLv", a.mTowerLv}}; }
Fields fields_of(const QvBatClubStartMsgArg& a) { return {{"ClubID", a.mClubID}}; }
Fields fields_of(const QvBatTrialStartMsgArg& a) { return {{"ChalStage", a.mChalStage}}; }
Fields fields_of(const QvBatYJiStartMsgArg& a) {
    return {{"CnyMap", a.mYJiMap}, {"CnyLvl", a.mYJiLvl}, {"CnyRom", a.mYJiRom}};
}
Fields fields_of(const QVBatArenaStartMsgArg& a) { return {{"mTargetUid", a.mTargetUid}}; }
Fields fields_of(const QVBatScoreStartMsgArg& a) { return {{"mTargetUid", a.mTargetUid}}; }
Fields fields_of(const QVBatTdStartMsgArg& a) { return {{"Stage", a.mStage}}; }

Fields fields_of(const QvBatMainOverMsgArg& a) { return {{"IdStage", a.mIdStage}, {"NumBat", a.mNumBat}}; }
Fields fields_of(const QvBatLordOverMsgArg& a) { return {{"LordID", a.mLordID}}; }
Fields fields_of(const QvBatTowerOverMsgArg& a) { return {{"TowerLv", a.mTowerLv}}; }
Fields fields_of(const QvBatClubOverMsgArg& a) { return {{"ClubID", a.mClubID}, {"Extern", a.mExtern}}; }
Fields fields_of(const QvBatTrialOverMsgArg& a) { return {{"ChalStage", a.mChalStage}}; }
Fields fields_of(const QvBatDayChalOverMsgArg& a) { return {{"Harm", a.mHarm}, {"mRound", a.mRound}}; }
Fields fields_of(const QvBatHarmOverMsgArg& a) { return {{"Harm", a.mHarm}}; }
Fields fields_of(const QvBatYJiOverMsgArg& a) {
    return {{"CnyMap", a.mYJiMap}, {"CnyLvl", a.mYJiLvl}, {"CnyRom", a.mYJiRom}, {"CasleHp", a.mCasleHp}};
}
Fields fields_of(const QvBatSCNOverMsgArg& a) { return {{"highCfgId", a.highCfgId}, {"otherCfgId", a.otherCfgId}}; }
Fields fields_of(const QvBatTdOverMsgArg& a) { return {{"Stage", a.mStage}, {"Stars", a.mStars}}; }

template <class Argument>
BattleReport report(std::string_view key, int32_t kind, Fields all, const Argument& argument) {
    std::visit(
        [&](const auto& arg) {
            for (auto& field : fields_of(arg)) all.push_back(std::move(field));
        },
        argument);
    return {key, std::to_string(kind), Json(std::move(all)).dump()};
}

}  // namespace

BattleReport report_of(const BatMsgCSStart& start) { return report("JoinBattle", start.mIdOfSys, {}, start.mStarArg); }

BattleReport report_of(const BatMsgCSOver& over) {
    return report("ExitBattle", over.mIdOfSys,
                  {{"Victory", over.mVictory},
                   {"BatUID", over.mBatUID},
                   {"TotalNum", over.mTotalNum},
                   {"KillNum", over.mKillNum}},
                  over.mOverArg);
}

BattleReport report_of(const BatMsgCSJump& jump) {
    const Json all = Fields{{"Stage", jump.mStage}, {"Power", jump.mPower}};
    return {"JumpBattle", std::to_string(jump.mSystemID), all.dump()};
}

BattleReport report_of(const ArenCSJump& jump, int32_t joined, int32_t system) {
    const Json all = Fields{{"JoinN", joined}, {"DstUid", jump.mDstUid}};
    return {"ArenJumpBat", std::to_string(system), all.dump()};
}
