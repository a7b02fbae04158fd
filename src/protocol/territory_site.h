#pragma once

#include "net/message.h"

// What the sites of the territory offer: miners and goods of mines, hot springs, markets, inns, events.

inline constexpr int32_t DISPATCH_MINER_MSG = 465;
/// Sends miners from the main city to a mine, or calls so many back when the number is negative.
struct JxDispatchMinerMsg {
    static constexpr int kId = DISPATCH_MINER_MSG;
    static constexpr auto kName = "JxDispatchMinerMsg";
    int32_t mTerritoryId = 0, mMinerNum = 0;
    void stream(Stream& s) { s(mTerritoryId, mMinerNum); }
};

inline constexpr int32_t DISPATCH_MINER_MSG_ACK = 466;
struct JxDispatchMinerMsgAck {
    static constexpr int kId = DISPATCH_MINER_MSG_ACK;
    static constexpr auto kName = "JxDispatchMinerMsgAck";
    int32_t mTerritoryId = 0, mMinerNum = 0, mRet = 0;
    std::vector<int32_t> mMinerIds;  // who moved
    void stream(Stream& s) { s(mTerritoryId, mMinerNum, mRet, mMinerIds); }
};

enum MineGoodsChoice : int32_t { MINE_GOODS_SOME = 1, MINE_GOODS_ALL = 2 };

inline constexpr int32_t GET_MINE_GOODS_MSG = 467;
struct JxMineGoodsMsg {
    static constexpr int kId = GET_MINE_GOODS_MSG;
    static constexpr auto kName = "JxMineGoodsMsg";
    int32_t mTerritoryId = 0;
    MineGoodsChoice mGetItemType = MINE_GOODS_SOME;
    std::vector<int32_t> mItemList;
    void stream(Stream& s) { s(mTerritoryId, mGetItemType, mItemList); }
};

inline constexpr int32_t GET_MINE_GOODS_MSG_ACK = 468;
struct JxMineGoodsMsgAck {
    static constexpr int kId = GET_MINE_GOODS_MSG_ACK;
    static constexpr auto kName = "JxMineGoodsMsgAck";
    int32_t mTerritoryId = 0, mItemID = 0, mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mItemID, mRet); }
};

inline constexpr int32_t UNLOCK_SPRING_AGAIN_MSG = 471;
struct JxUnlockSpringAgainMsg {
    static constexpr int kId = UNLOCK_SPRING_AGAIN_MSG;
    static constexpr auto kName = "JxUnlockSpringAgainMsg";
    int32_t mTerritoryId = 0;
    void stream(Stream& s) { s(mTerritoryId); }
};

inline constexpr int32_t UNLOCK_SPRING_AGAIN_MSG_ACK = 472;
struct JxUnlockSpringAgainMsgAck {
    static constexpr int kId = UNLOCK_SPRING_AGAIN_MSG_ACK;
    static constexpr auto kName = "JxUnlockSpringAgainMsgAck";
    int32_t mTerritoryId = 0, mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mRet); }
};

struct MarketBuyItem {
    int32_t mExchangeId = 0, mExchangeNum = 0;
    void stream(Stream& s) { s(mExchangeId, mExchangeNum); }
};

inline constexpr int32_t LAND_MARKET_EXCHANGE_MSG = 477;
struct JxMarketExchangeMsg {
    static constexpr int kId = LAND_MARKET_EXCHANGE_MSG;
    static constexpr auto kName = "JxMarketExchangeMsg";
    int32_t mTerritoryId = 0;
    std::vector<MarketBuyItem> mExchangeList;
    void stream(Stream& s) { s(mTerritoryId, mExchangeList); }
};

inline constexpr int32_t LAND_MARKET_EXCHANGE_MSG_ACK = 478;
struct JxMarketExchangeMsgAck {
    static constexpr int kId = LAND_MARKET_EXCHANGE_MSG_ACK;
    static constexpr auto kName = "JxMarketExchangeMsgAck";
    int32_t mTerritoryId = 0, mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mRet); }
};

enum INN_OP : int32_t { INN_DISHESEND = 1, INN_KICKOUT = 2, INN_ENTRY = 3, INN_LEAVE = 4 };

enum DishState : int32_t { DISH_PERFECT = 0, DISH_NORMAL = 1, DISH_FAILED = 2 };

struct InnServe {
    int32_t mTabelPos = 0, mDishes = 0;
    DishState mState = DISH_PERFECT;
    void stream(Stream& s) { s(mTabelPos, mDishes, mState); }
};

struct InnKickOut {
    int32_t mTabelPos = 0;
    void stream(Stream& s) { s(mTabelPos); }
};

struct InnEntry {
    void stream(Stream&) {}
};

struct InnLeave {
    int32_t mTabelPos = 0;
    void stream(Stream& s) { s(mTabelPos); }
};

inline constexpr int32_t OP_LAND_INN_MSG = 481;
/// A guest comes, is served, is sent away or goes.
struct JxOpInnMsg {
    static constexpr int kId = OP_LAND_INN_MSG;
    static constexpr auto kName = "JxOpInnMsg";
    int32_t mTerritoryId = 0;
    INN_OP mOptType = INN_ENTRY;
    std::variant<std::monostate, InnServe, InnKickOut, InnEntry, InnLeave> mOptPara;
    void stream(Stream& s) {
        s(mTerritoryId, mOptType);
        s.body(mOptPara, mOptType);
    }
};

inline constexpr int32_t OP_LAND_INN_MSG_ACK = 482;
struct JxOpInnMsgAck {
    static constexpr int kId = OP_LAND_INN_MSG_ACK;
    static constexpr auto kName = "JxOpInnMsgAck";
    int32_t mTerritoryId = 0;
    INN_OP mOptType = INN_ENTRY;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mOptType, mRet); }
};

struct FeastHeroStruct {
    int32_t mSlotId = 0, mHeroId = 0;
    void stream(Stream& s) { s(mSlotId, mHeroId); }
};

inline constexpr int32_t LAND_INN_FEAST_MSG = 483;
struct JxInnFeastMsg {
    static constexpr int kId = LAND_INN_FEAST_MSG;
    static constexpr auto kName = "JxInnFeastMsg";
    int32_t mTerritoryId = 0;
    std::vector<FeastHeroStruct> mFeastList;
    void stream(Stream& s) { s(mTerritoryId, mFeastList); }
};

inline constexpr int32_t LAND_INN_FEAST_MSG_ACK = 484;
struct JxInnFeastMsgAck {
    static constexpr int kId = LAND_INN_FEAST_MSG_ACK;
    static constexpr auto kName = "JxInnFeastMsgAck";
    int32_t mTerritoryId = 0, mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mRet); }
};

enum EventOpt : int32_t { EVENT_INVITE = 0, EVENT_REWARD = 1 };

inline constexpr int32_t LAND_EVENT_REWARD_MSG = 487;
/// Takes the event's reward or buys its goods, or invites its hero to the player's inn.
struct JxEventRewardMsg {
    static constexpr int kId = LAND_EVENT_REWARD_MSG;
    static constexpr auto kName = "JxEventRewardMsg";
    int32_t mTerritoryId = 0;
    EventOpt mEventOptType = EVENT_REWARD;
    void stream(Stream& s) { s(mTerritoryId, mEventOptType); }
};

inline constexpr int32_t LAND_EVENT_REWARD_MSG_ACK = 488;
struct JxEventRewardMsgAck {
    static constexpr int kId = LAND_EVENT_REWARD_MSG_ACK;
    static constexpr auto kName = "JxEventRewardMsgAck";
    int32_t mTerritoryId = 0;
    EventOpt mEventOptType = EVENT_REWARD;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mTerritoryId, mEventOptType, mRet); }
};
