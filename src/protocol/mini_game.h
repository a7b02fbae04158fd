#pragma once

#include "net/message.h"
#include "protocol/records.h"

// The four card games of the territory, and the pictures that they reveal.

/// What a card belongs to. Four of these are games; GT_ALL stands for all cards together, GT_INN for the dishes.
enum MiniGame : int32_t { GT_ALL = 1, GT_TTXI = 2, GT_FRAME = 3, GT_FIND = 4, GT_DROP = 5, GT_INN = 6 };

struct GameBase {
    int32_t mDayCalc = 0, mDayGold = 0;  // games and gold of today
    MiniGame mGameType = GT_TTXI;
    int32_t mIlluPoints = 0;
    int32_t mStat = 0;  // 1: open
    void stream(Stream& s) { s(mDayCalc, mDayGold, mGameType, mIlluPoints, mStat); }
};

inline constexpr int32_t GET_MYGAME_INFO_MSG = 1463;
struct JexMygameGetInfo {
    static constexpr int kId = GET_MYGAME_INFO_MSG;
    static constexpr auto kName = "JexMygameGetInfo";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t GET_MYGAME_INFO_MSG_ACK = 1464;
struct JexMygameGetInfoAck {
    static constexpr int kId = GET_MYGAME_INFO_MSG_ACK;
    static constexpr auto kName = "JexMygameGetInfoAck";
    int32_t mWeekGold = 0;
    std::vector<GameBase> mGameInfoList;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mWeekGold, mGameInfoList, mRet); }
};

inline constexpr int32_t CUL_MYGAME_SCORE_MSG = 1465;
/// A game has ended.
struct JexMygameCulScore {
    static constexpr int kId = CUL_MYGAME_SCORE_MSG;
    static constexpr auto kName = "JexMygameCulScore";
    MiniGame mGameType = GT_TTXI;
    int32_t mGamePoints = 0;
    std::vector<int32_t> mActiveList;  // pictures that it has revealed
    void stream(Stream& s) { s(mGameType, mGamePoints, mActiveList); }
};

inline constexpr int32_t CUL_MYGAME_SCORE_MSG_ACK = 1466;
struct JexMygameCulScoreAck {
    static constexpr int kId = CUL_MYGAME_SCORE_MSG_ACK;
    static constexpr auto kName = "JexMygameCulScoreAck";
    int32_t mWeekGold = 0;
    GameBase mResultGame;
    void stream(Stream& s) { s(mWeekGold, mResultGame); }
};

inline constexpr int32_t IS_REFRESH_GAME_MSG = 1467;
/// Asks whether what the client knows still holds.
struct JexIsRefreshMsg {
    static constexpr int kId = IS_REFRESH_GAME_MSG;
    static constexpr auto kName = "JexIsRefreshMsg";
    int64_t mUid = 0;
    int64_t mGameType = 0;  // a MiniGame
    void stream(Stream& s) { s(mUid, mGameType); }
};

inline constexpr int32_t IS_REFRESH_GAME_MSG_ACK = 1468;
struct JexIsRefreshMsgAck {
    static constexpr int kId = IS_REFRESH_GAME_MSG_ACK;
    static constexpr auto kName = "JexIsRefreshMsgAck";
    static constexpr bool kToast = false;
    int32_t mRet = 0;  // 1: here is what holds now
    int32_t mWeekGold = 0;
    std::vector<GameBase> mGameBaseList;
    void stream(Stream& s) { s(mRet, mWeekGold, mGameBaseList); }
};

inline constexpr int32_t ILLU_GET_RWD_MSG = 1469;
/// Takes the reward for a picture.
struct JexGetRwdMsg {
    static constexpr int kId = ILLU_GET_RWD_MSG;
    static constexpr auto kName = "JexGetRwdMsg";
    int32_t mIlluId = 0;
    void stream(Stream& s) { s(mIlluId); }
};

inline constexpr int32_t ILLU_GET_RWD_MSG_ACK = 1470;
struct JexGetRwdMsgAck {
    static constexpr int kId = ILLU_GET_RWD_MSG_ACK;
    static constexpr auto kName = "JexGetRwdMsgAck";
    int32_t mRet = 0;
    void stream(Stream& s) { s(mRet); }
};

struct IlluBase {
    int32_t mIlluId = 0, mIlluNum = 0;  // how many the player has
    void stream(Stream& s) { s(mIlluId, mIlluNum); }
};

inline constexpr int32_t GET_ILLU_RESULT_MSG_ACK = 1472;
/// What a game has brought.
struct JexIlluResultMsgAck {
    static constexpr int kId = GET_ILLU_RESULT_MSG_ACK;
    static constexpr auto kName = "JexIlluResultMsgAck";
    int32_t mPoints = 0;
    std::vector<CfgCountPair> mItemList;
    std::vector<IlluBase> mGetList;
    std::vector<int32_t> mActiveList;
    void stream(Stream& s) { s(mPoints, mItemList, mGetList, mActiveList); }
};

inline constexpr int32_t GET_ILLU_LIST_MSG = 1473;
struct JexGetIlluListMsg {
    static constexpr int kId = GET_ILLU_LIST_MSG;
    static constexpr auto kName = "JexGetIlluListMsg";
    void stream(Stream&) {}
};

struct IlluInfo {
    int32_t mIlluId = 0, mIlluNum = 0;
    int32_t mStat = 0;  // other than 0: its reward is taken
    void stream(Stream& s) { s(mIlluId, mIlluNum, mStat); }
};

inline constexpr int32_t GET_ILLU_LIST_MSG_ACK = 1474;
struct JexGetIlluListMsgAck {
    static constexpr int kId = GET_ILLU_LIST_MSG_ACK;
    static constexpr auto kName = "JexGetIlluListMsgAck";
    std::vector<IlluInfo> mIlluList;
    void stream(Stream& s) { s(mIlluList); }
};

inline constexpr int32_t UPDATE_ILLU_INFO_MSG_ACK = 1476;
/// Pictures that have changed.
struct JexUpdateIlluMsgAck {
    static constexpr int kId = UPDATE_ILLU_INFO_MSG_ACK;
    static constexpr auto kName = "JexUpdateIlluMsgAck";
    std::vector<IlluInfo> mUpdateList;
    void stream(Stream& s) { s(mUpdateList); }
};
