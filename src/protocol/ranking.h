#pragma once

#include "net/message.h"
#include "protocol/records.h"

// Rankings of everything that can be ranked, by one numbering of their types.

enum RankingType : int32_t {
    RANK_MAIN_STAGE = 1,
    RANK_DRAGON = 7,
    RANK_HERO_TRIAL = 8,
    RANK_TOWER_DEFENCE = 9,
    RANK_BUILDING = 10401,
    RANK_CASTLE = 10402,
    RANK_LEADER = 10501,
    RANK_ARCHER = 10502,
    RANK_ARMY = 10503,
    RANK_HERO_GROWTH = 99999,
};
// Towers, daily challenges and arenas are ranked under their system's number, and these under one of their own:
constexpr int32_t BUILD_TYPE_OFFSET = 100'000;     // and a site of the territory
constexpr int32_t RANK_USE_OFFSET = 1'000'000;     // and a kind of spending
constexpr int32_t RANK_HERO_OFFSET = 100'000'000;  // and a hero's unit

struct RankItem {
    int32_t iType = 0;
    int64_t id = 0;  // the player
    int64_t point = 0;
    std::string strNick;
    std::string strIcon;  // a hero's unit; the usual picture where it is no number
    std::string strFrame;
    std::vector<int64_t> args;  // of a hero's ranking: that hero's id
    void stream(Stream& s) { s(iType, id, point, strNick, strIcon, strFrame, args); }
};

inline constexpr int32_t MSG_RANK_C2S_661 = 661;
/// Who leads each ranking.
struct JexMsgRankDataMsg {
    static constexpr int kId = MSG_RANK_C2S_661;
    static constexpr auto kName = "JexMsgRankDataMsg";
    void stream(Stream&) {}
};

inline constexpr int32_t MSG_RANK_S2C_662 = 662;
struct JexMsgRankDataMsgAck {
    static constexpr int kId = MSG_RANK_S2C_662;
    static constexpr auto kName = "JexMsgRankDataMsgAck";
    int32_t mRet = 0;
    std::vector<RankItem> mRankItem;
    void stream(Stream& s) { s(mRet, mRankItem); }
};

inline constexpr int32_t MSG_RANK_C2S_663 = 663;
struct JexMsgRankDetailDataMsg {
    static constexpr int kId = MSG_RANK_C2S_663;
    static constexpr auto kName = "JexMsgRankDetailDataMsg";
    int32_t mType = RANK_MAIN_STAGE;
    int32_t mCount = 0;  // 0: as many as the server likes
    void stream(Stream& s) { s(mType, mCount); }
};

inline constexpr int32_t MSG_RANK_S2C_664 = 664;
struct JexMsgRankDetailDataMsgAck {
    static constexpr int kId = MSG_RANK_S2C_664;
    static constexpr auto kName = "JexMsgRankDetailDataMsgAck";
    int32_t mRet = 0, mType = 0;
    std::vector<RankItem> mRankItem;
    int64_t mSelfPoint = 0;  // the player's own value
    int32_t mMyRank = 0;     // 0: none
    ListPart mState = LIST_LAST;
    void stream(Stream& s) { s(mRet, mType, mRankItem, mSelfPoint, mMyRank, mState); }
    bool isLast() const { return mState == LIST_LAST; }
};

inline constexpr int32_t MSG_RANK_C2S_665 = 665;
/// Milestones of a ranking, which the first to reach them open for all.
struct JexMsgRankRewardDataMsg {
    static constexpr int kId = MSG_RANK_C2S_665;
    static constexpr auto kName = "JexMsgRankRewardDataMsg";
    int32_t mType = 0, mStartIdx = 0, mCount = 10;
    void stream(Stream& s) { s(mType, mStartIdx, mCount); }
};

struct RankMilestone {
    int32_t id = 0;
    int32_t state = 0;             // 1: taken
    std::string strNick, strIcon;  // who was first
    void stream(Stream& s) { s(id, state, strNick, strIcon); }
};

inline constexpr int32_t MSG_RANK_S2C_666 = 666;
struct JexMsgRankRewardDataMsgAck {
    static constexpr int kId = MSG_RANK_S2C_666;
    static constexpr auto kName = "JexMsgRankRewardDataMsgAck";
    int32_t mRet = 0, mType = 0, mStartIdx = 0;
    std::vector<RankMilestone> mRewardList;
    void stream(Stream& s) {
        s(mRet);
        if (mRet == 0) s(mType, mStartIdx, mRewardList);
    }
};

inline constexpr int32_t MSG_RANK_C2S_667 = 667;
struct JexMsgRankRewardGetMsg {
    static constexpr int kId = MSG_RANK_C2S_667;
    static constexpr auto kName = "JexMsgRankRewardGetMsg";
    int32_t mType = 0, mId = 0;
    void stream(Stream& s) { s(mType, mId); }
};

inline constexpr int32_t MSG_RANK_S2C_668 = 668;
struct JexMsgRankRewardGetMsgAck {
    static constexpr int kId = MSG_RANK_S2C_668;
    static constexpr auto kName = "JexMsgRankRewardGetMsgAck";
    int32_t mRet = 0, mType = 0, mId = 0;
    std::vector<CfgCountPair> mRewardList;
    void stream(Stream& s) { s(mRet, mType, mId, mRewardList); }
};
