#pragma once

#include <functional>

#include "net/message.h"
#include "protocol/records.h"

// The sites of the player's territory: which there are, what each is like, and taking them. What a site offers has
// files of its own: territory_city.h, territory_site.h, territory_tax.h.

enum LandType : int32_t {
    LAND_TYPE_CITY = 1,
    LAND_TYPE_MINE = 2,
    LAND_TYPE_SPRING = 3,
    LAND_TYPE_MARKET = 4,
    LAND_TYPE_INN = 5,
    LAND_TYPE_EVENT = 6,
    LAND_TYPE_RANDOM_EVENT = 7,
    // Gates into other features, of which the server knows nothing
    LAND_TYPE_DRAGON = 8,
    LAND_TYPE_PVE = 9,
    LAND_TYPE_CVY = 10,  // the relic run
    LAND_TYPE_PVP = 11,
    LAND_TYPE_SMALL_GAME = 12,
    LAND_TYPE_TD = 13,  // tower defence
};

struct TerritoryCityObj {
    int32_t mLv = 0;
    int64_t mOwnerHeroID = 0;  // the governor; 0: none
    int32_t mResetTime = 0;    // server time
    void stream(Stream& s) { s(mLv, mOwnerHeroID, mResetTime); }
};

struct TerritoryMineObj {
    int32_t mMinerNum = 0;                 // miners who were sent there
    std::vector<CfgCountPair> mGoodsList;  // dug and not collected
    void stream(Stream& s) { s(mMinerNum, mGoodsList); }
};

enum SpringState : int32_t { SPRING_FREE = 0, SPRING_IDLE = 1, SPRING_IN_USE = 2 };

/// A hot spring. It has level 1 while it is in use, else 0.
struct TerritorySpringObj {
    int32_t mBuffID = 0;  // the privilege that it grants
    SpringState mState = SPRING_FREE;
    int32_t mCdTime = 0;  // when that began
    int32_t mCoord = 0;   // which of its places on the map
    void stream(Stream& s) { s(mBuffID, mState, mCdTime, mCoord); }
};

struct MarketExchangeObj {
    int32_t mExchangeId = 0, mHadExchangeNum = 0;
    void stream(Stream& s) { s(mExchangeId, mHadExchangeNum); }
};

struct TerritoryMarketObj {
    int32_t mState = 0;                            // 1: open
    std::vector<MarketExchangeObj> mExchangeList;  // what the player has had there
    int32_t mCoord = 0;
    void stream(Stream& s) { s(mState, mExchangeList, mCoord); }
};

struct InnGuestStruct {
    int32_t mTabelPos = 0, mEntryTime = 0;  // server time
    int32_t mDishes = 0;                    // ordered
    void stream(Stream& s) { s(mTabelPos, mEntryTime, mDishes); }
};

struct TerritoryInnObj {
    int32_t mState = 0;       // 0: closed
    int32_t mLastTime = 0;    // when the last guest came in
    int32_t mRefuseTime = 0;  // guests sent away
    std::vector<InnGuestStruct> mInnGuestList;
    void stream(Stream& s) { s(mState, mLastTime, mRefuseTime, mInnGuestList); }
};

enum EnumEventState : int32_t { EVENT_INIT = 0, EVENT_OPEN = 1, EVENT_CLOSE = 2 };  // to be fought, won, rewarded

struct TerritoryEventObj {
    EnumEventState mState = EVENT_INIT;
    int32_t mRewardCount = 0;  // rewards taken, or goods bought
    int32_t mEventTime = 0, mCoord = 0;
    std::vector<CfgCountPair> mRewardList;
    void stream(Stream& s) { s(mState, mRewardCount, mEventTime, mCoord, mRewardList); }
};

/// What is known of a site, by its kind.
using TerritoryBuildObj = std::variant<std::monostate, TerritoryCityObj, TerritoryMineObj, TerritorySpringObj,
                                       TerritoryMarketObj, TerritoryInnObj, TerritoryEventObj>;

inline constexpr int32_t GET_ANLOCK_LAND_MSG = 451;
struct JxGetUnlockLandMsg {
    static constexpr int kId = GET_ANLOCK_LAND_MSG;
    static constexpr auto kName = "GetUnlockLandMsg";
    int64_t mUid = 0;
    void stream(Stream& s) { s(mUid); }
};

inline constexpr int32_t GET_ANLOCK_LAND_MSG_ACK = 452;
struct JxGetUnlockLandMsgAck {
    static constexpr int kId = GET_ANLOCK_LAND_MSG_ACK;
    static constexpr auto kName = "GetUnlockLandMsgAck";
    int64_t mUid = 0;
    std::vector<int32_t> mLandList;
    int32_t mIsEnd = 0;
    void stream(Stream& s) { s(mUid, mLandList, mIsEnd); }
    bool isLast() const { return mIsEnd == 1; }
};

inline constexpr int32_t REQ_ANLOCK_LAND_MSG = 453;
/// Takes a hot spring. Sites of other kinds are taken by winning their battle.
struct JxReqUnlockLandMsg {
    static constexpr int kId = REQ_ANLOCK_LAND_MSG;
    static constexpr auto kName = "ReqUnlockLandMsg";
    int64_t mUid = 0;
    int32_t mTerritoryId = 0;
    void stream(Stream& s) { s(mUid, mTerritoryId); }
};

inline constexpr int32_t REQ_ANLOCK_LAND_MSG_ACK = 454;
struct JxReqUnlockLandMsgAck {
    static constexpr int kId = REQ_ANLOCK_LAND_MSG_ACK;
    static constexpr auto kName = "ReqUnlockLandMsgAck";
    int64_t mUid = 0;
    int32_t mTerritoryId = 0, mRet = 0;
    void stream(Stream& s) { s(mUid, mTerritoryId, mRet); }
};

inline constexpr int32_t GET_LAND_INFO_MSG = 455;
/// Asks for everything about a site. The reply is that of the site's kind.
struct JxGetLandInfoMsg {
    static constexpr int kId = GET_LAND_INFO_MSG;
    static constexpr auto kName = "GetLandInfoMsg";
    static constexpr bool kWatched = false;
    int32_t mTerritoryId = 0;
    void stream(Stream& s) { s(mTerritoryId); }
};

inline constexpr int32_t GET_LAND_INFO_MSG_ACK = 456;
struct JxGetLandInfoMsgAck {
    static constexpr int kId = GET_LAND_INFO_MSG_ACK;
    static constexpr auto kName = "GetLandInfoMsgAck";
    int32_t mTerritoryId = 0;
    std::optional<TerritoryCityObj> mTerritoryBuild;  // none where the site is no city
    void stream(Stream& s) {
        s(mTerritoryId);
        s.last(mTerritoryBuild);
    }
};

inline constexpr int32_t GET_LAND_MINE_MSG_ACK = 464;
struct JxGetLandMineMsgAck {
    static constexpr int kId = GET_LAND_MINE_MSG_ACK;
    static constexpr auto kName = "JxGetLandMineMsgAck";
    int32_t mTerritoryId = 0;
    TerritoryMineObj mTerritoryBuild;
    void stream(Stream& s) { s(mTerritoryId, mTerritoryBuild); }
};

inline constexpr int32_t GET_LAND_SPRING_MSG_ACK = 470;
struct JxGetSpringMsgAck {
    static constexpr int kId = GET_LAND_SPRING_MSG_ACK;
    static constexpr auto kName = "JxGetSpringMsgAck";
    int32_t mTerritoryId = 0;
    TerritorySpringObj mTerritoryBuild;
    void stream(Stream& s) { s(mTerritoryId, mTerritoryBuild); }
};

inline constexpr int32_t GET_LAND_MARKET_MSG_ACK = 476;
struct JxGetLandMarketMsgAck {
    static constexpr int kId = GET_LAND_MARKET_MSG_ACK;
    static constexpr auto kName = "JxGetLandMarketMsgAck";
    int32_t mTerritoryId = 0;
    TerritoryMarketObj mTerritoryBuild;
    void stream(Stream& s) { s(mTerritoryId, mTerritoryBuild); }
};

inline constexpr int32_t GET_LAND_INN_MSG_ACK = 480;
struct JxGetInnMsgAck {
    static constexpr int kId = GET_LAND_INN_MSG_ACK;
    static constexpr auto kName = "JxGetInnMsgAck";
    int32_t mTerritoryId = 0;
    TerritoryInnObj mTerritoryBuild;
    void stream(Stream& s) { s(mTerritoryId, mTerritoryBuild); }
};

inline constexpr int32_t GET_LAND_EVENT_MSG_ACK = 486;
struct JxGetLandEventMsgAck {
    static constexpr int kId = GET_LAND_EVENT_MSG_ACK;
    static constexpr auto kName = "JxGetLandEventMsgAck";
    int32_t mTerritoryId = 0;
    TerritoryEventObj mTerritoryBuild;
    void stream(Stream& s) { s(mTerritoryId, mTerritoryBuild); }
};

inline constexpr int32_t GET_LAND_ABSTRACT_MSG = 473;
/// Asks for a word on each site that the player holds.
struct JxGetLandAbstractMsg {
    static constexpr int kId = GET_LAND_ABSTRACT_MSG;
    static constexpr auto kName = "JxGetLandAbstractMsg";
    int64_t mUid = 0;
    int64_t mTerritoryType = 0;  // a LandType; 0: all
    void stream(Stream& s) { s(mUid, mTerritoryType); }
};

/// A site in short. Only some fields of its record are known.
struct LandAbstract {
    int32_t mTerritoryId = 0;
    TerritoryBuildObj mTerritoryBuild;
    int32_t mMineCoin = 0;  // coins in a mine
};

/// Tells the kind of a site; 0 where there is no such site. The territory table knows it, the messages don't.
using LandKinds = std::function<int32_t(int32_t territory)>;

inline constexpr int32_t GET_LAND_ABSTRACT_MSG_ACK = 474;
struct JxGetLandAbstractMsgAck {
    static constexpr int kId = GET_LAND_ABSTRACT_MSG_ACK;
    static constexpr auto kName = "JxGetLandAbstractMsgAck";
    int32_t mTerritoryType = 0, mBuildNum = 0;
    std::string mBuildAbstractList;  // how long an entry is depends on its site's kind
    int32_t mIsEnd = 0;
    void stream(Stream& s) {
        s(mTerritoryType, mBuildNum);
        s.sealed(mBuildAbstractList, sizeof mIsEnd);
        s(mIsEnd);
    }
    bool isLast() const { return mIsEnd == 1; }

    /// The sites up to the first one that this client doesn't know: nobody can tell where the next would begin.
    std::vector<LandAbstract> sites(const LandKinds& kind_of) const;
    void set_sites(std::vector<LandAbstract> sites, const LandKinds& kind_of);
};
