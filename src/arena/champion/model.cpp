#include "arena/champion/model.h"

#include <ranges>

#include "arena/champion/bracket.h"
#include "arena/normal/model.h"
#include "common/hub/player_cards.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "protocol/champion_team.h"

namespace {

bool is_own(const ChampionMatch& match) { return match.mPlayerA == get_role_id() || match.mPlayerB == get_role_id(); }

void want_cards(const std::vector<int64_t>& players) {
    std::vector<int64_t> unknown;
    for (const int64_t player : players) {
        if (player > 0 && !player_cards().find(player) && std::ranges::count(unknown, player) == 0)
            unknown.push_back(player);
    }
    if (!unknown.empty()) player_cards().want(unknown, MSG_CHAMPION_S2C_1130);
}

}  // namespace

void ChampionModel::hear(QvMsgNode& world) {
    world.on([this](const JexMsg_S2C_1130& push) { take_push(push.mState); });
    world.on([this](const JexMsg_S2C_1132& reply) {
        if (reply.mResult != 0) return;
        updateCpData(reply.mState);
        JexSendMsgToS(JexMsg_C2S_1137{state_.mSeasonId});
        events().raise(CHAMPION_UPDATE);
    });
    world.on([this](const JexMsg_S2C_1134& reply) {
        if (reply.mResult != 0) return;
        mBetData = reply.mBetList;
        events().raise(CHAMPION_UPDATE);
    });
    world.on([this](const JexMsg_S2C_1136& part) { updatePkData(part); });
    world.on([this](const JexMsg_S2C_1138& ranking) { updateRankData(ranking); });
    world.on([this](const JexMsg_S2C_1142& placed) {
        if (placed.mResult != 0) return;
        ask_for_bets();
        ask_for_matches(placed.mPkId);
    });
    world.on([this](const JexMsg_S2C_1144& like) { updateLinkerData(like); });
    world.on([this](const JexMsg_S2C_1146& news) { take_coins(news); });
    world.on([this](const JexMsg_S2C_1148& left) {
        if (left.mResult != 0) return;
        mLeftBetCoin = left.mBetCoin;
        mTodayGiveLike = left.mTodayGiveLike;
        events().raise(LORD_PvP_RED);
        events().raise(CHAMPION_UPDATE);
    });
}

// What it knows -------------------------------------------------------------------------------------------------------

const ChampionMatch* ChampionModel::getPkDataById(int32_t match) const {
    const auto found = mPkData.find(match);
    return found == mPkData.end() ? nullptr : &found->second;
}

std::vector<ChampionMatch> ChampionModel::getPkListByGroup(int32_t group, bool final) const {
    std::vector<ChampionMatch> matches;
    for (const int32_t id : matches_of_group(group, final)) {
        const ChampionMatch* match = getPkDataById(id);
        if (!match) break;
        matches.push_back(*match);
    }
    return matches;
}

std::vector<ChampionMatch> ChampionModel::getReportData() const {
    auto own = mPkData | std::views::values | std::views::filter(is_own);
    return {own.begin(), own.end()};
}

const ChampionMatch* ChampionModel::own_match() const {
    for (int32_t id = getBeganIndex(state_.mMatchRate); id <= getEndIndex(state_.mMatchRate); ++id) {
        const ChampionMatch* match = getPkDataById(id);
        if (match && is_own(*match)) return match;
    }
    return nullptr;
}

ChampionRank ChampionModel::own_rank() const {
    const auto own = std::ranges::find(mRankData, get_role_id(), &ChampionRank::mUId);
    return own == mRankData.end() ? ChampionRank{get_role_id()} : *own;
}

const ChampionBet* ChampionModel::bet_on(int32_t match) const {
    const auto bet = std::ranges::find(mBetData, match, &ChampionBet::mPkId);
    return bet == mBetData.end() ? nullptr : &*bet;
}

// What it asks --------------------------------------------------------------------------------------------------------

void ChampionModel::ask_for_state() const {
    JexSendMsgToS(JexMsg_C2S_1131{});
    arena_model().sendABriefReq();
    JexSendMsgToS(JexMsg_C2S_1147{});
}

void ChampionModel::ask_for_bets() const { JexSendMsgToS(JexMsg_C2S_1133{state_.mSeasonId}); }

void ChampionModel::ask_for_matches(int32_t match) const { JexSendMsgToS(JexMsg_C2S_1135{state_.mSeasonId, match}); }

JexMsg_C2S_1139 ChampionModel::team_request(int32_t match, int64_t player) const {
    return {state_.mSeasonId, champion_round(match), player};
}

// What it hears -------------------------------------------------------------------------------------------------------

void ChampionModel::updateCpData(const ChampionState& state) {
    if (state.mSeasonId != state_.mSeasonId) {  // matches are numbered anew
        mPkData.clear();
        mBetData.clear();
    }
    state_ = state;
    known_ = true;
}

void ChampionModel::take_push(const ChampionState& state) {
    const bool new_season = state_.mSeasonId > 0 && state.mSeasonId != state_.mSeasonId;
    const bool new_phase = state.mMatchState != state_.mMatchState;
    season_ended_ |= state.mSeasonState == SEASON_OVER;
    updateCpData(state);
    if (new_season || season_ended_) JexSendMsgToS(JexMsg_C2S_1137{state_.mSeasonId});
    if (new_phase) ask_for_matches();
    events().raise(CHAMPION_UPDATE);
}

void ChampionModel::updatePkData(const JexMsg_S2C_1136& part) {
    if (part.mResult != 0) return;
    for (const ChampionMatch& match : part.mPKList) mPkData[match.mPkId] = match;
    if (!part.isLast()) return;
    std::vector<int64_t> players;
    for (const auto& [id, match] : mPkData) players.insert(players.end(), {match.mPlayerA, match.mPlayerB});
    want_cards(players);
    events().raise(CHAMPION_UPDATE);
}

void ChampionModel::updateRankData(const JexMsg_S2C_1138& ranking) {
    if (ranking.mResult != 0) return;
    mRankData = ranking.mRankList;
    const auto players = mRankData | std::views::transform(&ChampionRank::mUId);
    want_cards({players.begin(), players.end()});
    events().raise(CHAMPION_UPDATE);
    if (std::exchange(season_ended_, false)) events().raise(SEASON_ENDED);
}

void ChampionModel::updateLinkerData(const JexMsg_S2C_1144& like) {
    if (like.mResult != 0) return;
    mTodayGiveLike = like.mGiveLike;
    for (ChampionRank& place : mRankData | std::views::take(3)) {
        if (place.mUId != like.mLikerUid) continue;
        place.mLikeNum = like.mPlayerLike;
        events().raise(CHAMPION_UPDATE);
        events().raise(LORD_PvP_RED);
        return;
    }
}

void ChampionModel::take_coins(const JexMsg_S2C_1146& news) {
    if (const auto* coins = std::get_if<GuessCoins>(&news.mGuessContent)) mLeftBetCoin = coins->mLeftBetCoin;
    if (const auto* bet = std::get_if<GuessContent>(&news.mGuessContent)) {
        mLeftBetCoin = bet->mLeftBetCoin;
        events().raise(BET_SETTLED, *bet);
    }
    events().raise(CHAMPION_UPDATE);
}
