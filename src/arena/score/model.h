#pragma once

#include <map>
#include <optional>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/records.h"
#include "protocol/score_arena.h"

class QvMsgNode;

inline constexpr EventKey<> SCORE_UI_UPDATE{"SCORE_UI_UPDATE"};  // points, rank, season
inline constexpr EventKey<> ARENA_SC_UPDATE{"ARENA_SC_UPDATE"};  // leaders, heroes' points, rank, season
inline constexpr EventKey<ArenaUser> MATCH_RESULT{"MATCH_RESULT"};
inline constexpr EventKey<> STAGE_AWARD_UPDATE{"STAGE_AWARD_UPDATE"};

/// The player in the score arena: his points, those of his heroes, and the stages' rewards.
class ScoreModel {
public:
    void hear(QvMsgNode& world);

    bool is_asked_for() const;  // and the answer is on its way
    int32_t get_areScore() const { return areScore; }
    int32_t get_scoreRank() const { return scoreRank; }  // 0: none
    int32_t get_scoreEndTime() const { return scoreEndTime; }
    int32_t get_mBatCnt() const { return mBatCnt; }
    const std::vector<ArenaUser>& get_rankings() const { return rankings; }
    const std::vector<HeroPoint>& get_heroPoint() const { return heroPoint; }
    std::optional<int32_t> getHeroPointByCfgID(int32_t unit) const;
    /// By the rewards' ids; none before the player has asked for them.
    const std::map<int32_t, RewardState>& getStageAwardSt() const { return stageAwardSt; }

    void set_scoreRank(int32_t rank) { scoreRank = rank; }

    void sendBriefReq() const;
    void sendSCPVPReq() const;

private:
    void take(const JxMsgSCBriefRst& brief);
    void take(const JxMsgSCPVPRst& arena);
    void initStageAwardSt();
    void setStageAwardSt(int32_t reward, RewardState state);

    int32_t areScore = 0, scoreRank = 0, scoreStartTime = 0, scoreEndTime = 0, mBatCnt = 0;
    std::vector<HeroPoint> heroPoint;
    std::vector<ArenaUser> rankings;
    std::map<int32_t, RewardState> stageAwardSt;
};
inline ScoreModel& score_model() { return session().get<ScoreModel>(); }
