#include "arena/score/model.h"

#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "tables/arena/rewards.h"
#include "tables/battle_config.h"

namespace {

void report_team_score() {
    const auto& teams = get_battle_bag().get_kind_team(BAT_SKND_PvP1);
    if (teams.empty()) return;
    change_bat_team(teams.front().mType, BAT_SKND_PvP1, [](QvBatTeam& first) { first.send_team_score(); });
}

}  // namespace

void ScoreModel::hear(QvMsgNode& world) {
    world.on([this](const JxMsgSCBriefRst& brief) { take(brief); });
    world.on([this](const JxMsgSCPVPRst& arena) { take(arena); });
    world.on([](const JxMsgSCMacthRst& match) {
        if (match.mRet == 0) events().raise(MATCH_RESULT, match.mTargetUser);
    });
    world.on([this](const JxMsgSCARecordRst& claimed) {
        if (claimed.mRet != 0) return;
        stageAwardSt.clear();
        for (const int32_t reward : claimed.mRecords) stageAwardSt[reward] = REWARD_TAKEN;
        initStageAwardSt();
    });
    world.on([this](const JxMsgSCAwardGotRst& claim) {
        if (claim.mRet != 0) return void(JexSendMsgToS(JxMsgSCARecordReq{}));  // another device may have been first
        setStageAwardSt(claim.mRewardId, REWARD_TAKEN);
    });
    world.on([](const JxMacthScoreSendRst&) {});  // only a refusal is worth a word
}

std::optional<int32_t> ScoreModel::getHeroPointByCfgID(int32_t unit) const {
    const auto hero = std::ranges::find(heroPoint, unit, &HeroPoint::mCfgID);
    return hero == heroPoint.end() ? std::nullopt : std::optional(hero->mPoint);
}

void ScoreModel::sendBriefReq() const { JexSendMsgToS(JxMsgSCBriefReq{}); }

bool ScoreModel::is_asked_for() const { return get_packet_mgr().is_under_way(JxMsgSCPVPReq::kId); }

void ScoreModel::sendSCPVPReq() const { JexSendMsgToS(JxMsgSCPVPReq{}); }

void ScoreModel::take(const JxMsgSCBriefRst& brief) {
    if (brief.mRet != 0) return;
    areScore = brief.mWinPoint;
    scoreRank = brief.mRank;
    scoreStartTime = brief.mStartTime;
    scoreEndTime = brief.mEndTime;
    mBatCnt = brief.mBatCnt;
    if (!stageAwardSt.empty()) initStageAwardSt();
    events().raise(SCORE_UI_UPDATE);
}

void ScoreModel::take(const JxMsgSCPVPRst& arena) {
    if (arena.mRet != 0) return;
    scoreRank = arena.mRank;
    scoreStartTime = arena.mStartTime;
    scoreEndTime = arena.mEndTime;
    rankings = arena.mPlayers;
    heroPoint = arena.mHeroPoint;
    report_team_score();
    events().raise(ARENA_SC_UPDATE);
}

void ScoreModel::initStageAwardSt() {
    for (const ArenaPointCsv* stage : get_score_stages_of()) {
        RewardState& state = stageAwardSt[stage->mRewardId];
        if (state == REWARD_NOT_YET && stage->mPReq <= areScore) state = REWARD_READY;
    }
    events().raise(STAGE_AWARD_UPDATE);
}

void ScoreModel::setStageAwardSt(int32_t reward, RewardState state) {
    if (stageAwardSt.contains(reward)) stageAwardSt[reward] = state;
    events().raise(STAGE_AWARD_UPDATE);
}
