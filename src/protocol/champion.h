#pragma once

#include "net/message.h"

// The champion tournament: 64 players, six rounds, bets in guess coins. Replies with another mResult than 0 say no
// more.

enum SeasonState : int32_t {
    SEASON_CLOSED = 0,
    SEASON_OPEN = 1,
    SEASON_WAITS = 2,
    SEASON_MATCHES = 3,
    SEASON_OVER = 4,
};

enum RoundState : int32_t { ROUND_WAITS = 0, ROUND_GUESS = 1, ROUND_MATCHES = 2, ROUND_OVER = 3 };

struct ChampionState {
    int32_t mSeasonId = 0;
    SeasonState mSeasonState = SEASON_CLOSED;
    int32_t mStartTime = 0;  // server time
    int32_t mMatchRate = 0;  // the round, 1 to 6; 0: not begun
    RoundState mMatchState = ROUND_WAITS;
    int32_t mGuessPkId = 0;  // the match to bet on
    void stream(Stream& s) { s(mSeasonId, mSeasonState, mStartTime, mMatchRate, mMatchState, mGuessPkId); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1130 = 1130;
struct JexMsg_S2C_1130 {
    static constexpr int kId = MSG_CHAMPION_S2C_1130;
    static constexpr auto kName = "JexMsg_S2C_1130";
    ChampionState mState;
    void stream(Stream& s) { s(mState); }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1131 = 1131;
struct JexMsg_C2S_1131 {
    static constexpr int kId = MSG_CHAMPION_C2S_1131;
    static constexpr auto kName = "JexMsg_C2S_1131";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_CHAMPION_S2C_1132 = 1132;
struct JexMsg_S2C_1132 {
    static constexpr int kId = MSG_CHAMPION_S2C_1132;
    static constexpr auto kName = "JexMsg_S2C_1132";
    int32_t mResult = 0;
    ChampionState mState;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mState);
    }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1133 = 1133;
/// The player's bets.
struct JexMsg_C2S_1133 {
    static constexpr int kId = MSG_CHAMPION_C2S_1133;
    static constexpr auto kName = "JexMsg_C2S_1133";
    int32_t mSeasonId = 0;
    void stream(Stream& s) { s(mSeasonId); }
};

enum BetResult : int32_t { BET_RUNS = 0, BET_RIGHT = 1, BET_WRONG = 2 };

struct ChampionBet {
    int32_t mPkId = 0;
    int64_t mGuessWiner = 0, mLoser = 0;
    int32_t mBetNum = 0;
    BetResult mRwd = BET_RUNS;
    void stream(Stream& s) { s(mPkId, mGuessWiner, mLoser, mBetNum, mRwd); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1134 = 1134;
struct JexMsg_S2C_1134 {
    static constexpr int kId = MSG_CHAMPION_S2C_1134;
    static constexpr auto kName = "JexMsg_S2C_1134";
    int32_t mResult = 0, mBetCoin = 0, mGiveLike = 0;
    std::vector<ChampionBet> mBetList;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mBetCoin, mGiveLike, mBetList);
    }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1135 = 1135;
/// A match of the bracket, or all.
struct JexMsg_C2S_1135 {
    static constexpr int kId = MSG_CHAMPION_C2S_1135;
    static constexpr auto kName = "JexMsg_C2S_1135";
    int32_t mSeasonId = 0;
    int32_t mPkId = 0;  // 0: all
    void stream(Stream& s) { s(mSeasonId, mPkId); }
};

/// A match: 1 to 32 are the first round's, 63 is the final.
struct ChampionMatch {
    int32_t mPkId = 0;
    int64_t mPlayerA = 0, mPowerA = 0;
    int32_t mSupportA = 0;  // who bet on this player
    int64_t mPlayerB = 0, mPowerB = 0;
    int32_t mSupportB = 0;
    int64_t mWiner = 0;  // 0: nobody yet
    void stream(Stream& s) { s(mPkId, mPlayerA, mPowerA, mSupportA, mPlayerB, mPowerB, mSupportB, mWiner); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1136 = 1136;
struct JexMsg_S2C_1136 {
    static constexpr int kId = MSG_CHAMPION_S2C_1136;
    static constexpr auto kName = "JexMsg_S2C_1136";
    int32_t mResult = 0;
    std::vector<ChampionMatch> mPKList;
    int32_t mIsEnd = 0;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mPKList, mIsEnd);
    }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1137 = 1137;
/// The ranking of the season before.
struct JexMsg_C2S_1137 {
    static constexpr int kId = MSG_CHAMPION_C2S_1137;
    static constexpr auto kName = "JexMsg_C2S_1137";
    int32_t mSeasonId = 0;
    void stream(Stream& s) { s(mSeasonId); }
};

struct ChampionRank {
    int64_t mUId = 0;
    int32_t mWinTime = 0, mRankNum = 0, mLikeNum = 0;
    void stream(Stream& s) { s(mUId, mWinTime, mRankNum, mLikeNum); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1138 = 1138;
struct JexMsg_S2C_1138 {
    static constexpr int kId = MSG_CHAMPION_S2C_1138;
    static constexpr auto kName = "JexMsg_S2C_1138";
    int32_t mResult = 0;
    std::vector<ChampionRank> mRankList;
    int32_t mBestRank = 0;  // the player's, ever
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mRankList, mBestRank);
    }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1141 = 1141;
/// Bets.
struct JexMsg_C2S_1141 {
    static constexpr int kId = MSG_CHAMPION_C2S_1141;
    static constexpr auto kName = "JexMsg_C2S_1141";
    static constexpr bool kAlone = true;
    int32_t mSeasonId = 0, mPkId = 0;
    int64_t mWiner = 0;
    int32_t mBetCoin = 0;
    void stream(Stream& s) { s(mSeasonId, mPkId, mWiner, mBetCoin); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1142 = 1142;
struct JexMsg_S2C_1142 {
    static constexpr int kId = MSG_CHAMPION_S2C_1142;
    static constexpr auto kName = "JexMsg_S2C_1142";
    int32_t mResult = 0, mPkId = 0;
    int64_t mWiner = 0;
    int32_t mBetCoin = 0;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mPkId, mWiner, mBetCoin);
    }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1143 = 1143;
/// Gives a player a like.
struct JexMsg_C2S_1143 {
    static constexpr int kId = MSG_CHAMPION_C2S_1143;
    static constexpr auto kName = "JexMsg_C2S_1143";
    int64_t mLikerUid = 0;
    void stream(Stream& s) { s(mLikerUid); }
};

inline constexpr int32_t MSG_CHAMPION_S2C_1144 = 1144;
struct JexMsg_S2C_1144 {
    static constexpr int kId = MSG_CHAMPION_S2C_1144;
    static constexpr auto kName = "JexMsg_S2C_1144";
    int32_t mResult = 0;
    int64_t mLikerUid = 0;
    int32_t mPlayerLike = 0;  // that player's likes now
    int32_t mGiveLike = 0;    // likes left today
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mLikerUid, mPlayerLike, mGiveLike);
    }
};

struct GuessContent {
    int32_t mPkId = 0;
    int64_t mWiner = 0;
    int32_t mBetCoin = 0;
    int32_t mBetRet = 0;                         // 1: guessed right
    int32_t mBalanceCoin = 0, mLeftBetCoin = 0;  // won or lost, and held now
    void stream(Stream& s) { s(mPkId, mWiner, mBetCoin, mBetRet, mBalanceCoin, mLeftBetCoin); }
};

struct GuessCoins {
    int32_t mLeftBetCoin = 0;
    void stream(Stream& s) { s(mLeftBetCoin); }
};

enum GuessNews : int32_t { GUESS_SETTLED = 1, GUESS_COINS = 2 };

inline constexpr int32_t MSG_CHAMPION_S2C_1146 = 1146;
/// A bet is settled, or the player has other coins than before.
struct JexMsg_S2C_1146 {
    static constexpr int kId = MSG_CHAMPION_S2C_1146;
    static constexpr auto kName = "JexMsg_S2C_1146";
    GuessNews mType = GUESS_SETTLED;
    std::variant<std::monostate, GuessContent, GuessCoins> mGuessContent;
    void stream(Stream& s) {
        s(mType);
        s.body(mGuessContent, mType);
    }
};

inline constexpr int32_t MSG_CHAMPION_C2S_1147 = 1147;
struct JexMsg_C2S_1147 {
    static constexpr int kId = MSG_CHAMPION_C2S_1147;
    static constexpr auto kName = "JexMsg_C2S_1147";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_CHAMPION_S2C_1148 = 1148;
struct JexMsg_S2C_1148 {
    static constexpr int kId = MSG_CHAMPION_S2C_1148;
    static constexpr auto kName = "JexMsg_S2C_1148";
    int32_t mResult = 0;
    int32_t mTodayGiveLike = 0;  // likes left today
    int32_t mBetCoin = 0;
    void stream(Stream& s) {
        s(mResult);
        if (mResult == 0) s(mTodayGiveLike, mBetCoin);
    }
};
