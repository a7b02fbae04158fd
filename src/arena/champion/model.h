#pragma once

#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/champion.h"
#include "protocol/champion_team.h"

class QvMsgNode;

inline constexpr EventKey<> CHAMPION_UPDATE{"ChampionUpdate"};  // anything of the model: look again
inline constexpr EventKey<GuessContent> BET_SETTLED{"BetSettled"};
inline constexpr EventKey<> SEASON_ENDED{"SeasonEnded"};  // and its ranking is known

/// The tournament as the server has told it. Names and faces are in `player_cards()`, where it asks for them.
/// A refusal changes nothing here, and has no words.
class ChampionModel {
public:
    void hear(QvMsgNode& world);

    bool is_known() const { return known_; }
    const ChampionState& state() const { return state_; }
    bool are_rounds_on() const { return state_.mSeasonState > SEASON_WAITS; }  // or over

    const ChampionMatch* getPkDataById(int32_t match) const;
    std::vector<ChampionMatch> getPkListByGroup(int32_t group, bool final) const;  // up to the first that is missing
    std::vector<ChampionMatch> getReportData() const;                              // the player's own
    const ChampionMatch* own_match() const;                                        // in this round

    const std::vector<ChampionRank>& getRankData() const { return mRankData; }  // of the last season
    ChampionRank own_rank() const;                                              // rank 0: he wasn't in it
    int32_t likes_left() const { return mTodayGiveLike; }

    const std::vector<ChampionBet>& bets() const { return mBetData; }
    const ChampionBet* bet_on(int32_t match) const;
    int32_t bet_coins() const { return mLeftBetCoin; }

    void ask_for_state() const;  // with the arena's rank, the coins and the likes
    void ask_for_bets() const;
    void ask_for_matches(int32_t match = 0) const;  // 0: all
    JexMsg_C2S_1139 team_request(int32_t match, int64_t player) const;

private:
    void updateCpData(const ChampionState& state);
    void take_push(const ChampionState& state);
    void updatePkData(const JexMsg_S2C_1136& part);
    void updateRankData(const JexMsg_S2C_1138& ranking);
    void updateLinkerData(const JexMsg_S2C_1144& like);
    void take_coins(const JexMsg_S2C_1146& news);

    bool known_ = false, season_ended_ = false;
    ChampionState state_;
    std::map<int32_t, ChampionMatch> mPkData;
    std::vector<ChampionRank> mRankData;
    std::vector<ChampionBet> mBetData;
    int32_t mTodayGiveLike = 0, mLeftBetCoin = 0;
};
inline ChampionModel& champion_model() { return session().get<ChampionModel>(); }
