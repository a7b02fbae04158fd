#pragma once

#include "net/message.h"

// Shops that sell for what the player earns in the game.

/// The server's shops. The merchant of the relic run has no tab among the others.
enum ShopId : int32_t {
    SHOP_GENERAL = 1,
    SHOP_POINTS = 2,
    SHOP_RELICS = 3,
    SHOP_GUILD = 4,
    SHOP_SALVAGE = 5,
    SHOP_ARENA = 6,
    SHOP_CRYSTAL = 7,
    SHOP_RELIC_RUN = 8,
    SHOP_MERIT = 9,
    SHOP_TOWER_DEFENCE = 13,
};

struct QvShopGoods {
    int32_t goodsId = 0;  // within its shop
    int32_t itemId = 0, itemNum = 0;
    int32_t itemCost = 0, itemPrice = 0;  // the item that it costs, and how many; 0: free
    uint16_t itemFlag = 0;                // 1 to 9 is shown as a discount
    uint16_t itemState = 0;               // above 0: sold
    void stream(Stream& s) { s(goodsId, itemId, itemNum, itemCost, itemPrice, itemFlag, itemState); }
};

inline constexpr int32_t SEND_SHOP_ID = 411;
struct JexMsgShopSend {
    static constexpr int kId = SEND_SHOP_ID;
    static constexpr auto kName = "JexMsgShopSend";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    void stream(Stream& s) { s(mUid, mShopId); }
};

inline constexpr int32_t GET_SHOP_LIST = 412;
struct JexMsgShopGet {
    static constexpr int kId = GET_SHOP_LIST;
    static constexpr auto kName = "JexMsgShopGet";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    int32_t mFefreshTime = 0;  // seconds until the shop renews itself; 0 or less: it doesn't
    std::vector<QvShopGoods> mGoodsList;
    int32_t mRreshCount = 0;  // how often the player has renewed it
    void stream(Stream& s) { s(mUid, mShopId, mFefreshTime, mGoodsList, mRreshCount); }
};

inline constexpr int32_t BUY_SHOP_ITEM = 413;
struct JexMsgShopBuy {
    static constexpr int kId = BUY_SHOP_ITEM;
    static constexpr auto kName = "JexMsgShopBuy";
    static constexpr bool kResent = false;  // behind a break, the number may stand for other goods
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    int32_t mGoodsId = 0;
    void stream(Stream& s) { s(mUid, mShopId, mGoodsId); }
};

inline constexpr int32_t BUY_OK_OR_NOT = 414;
struct JexMsgShopBuyOK {
    static constexpr int kId = BUY_OK_OR_NOT;
    static constexpr auto kName = "JexMsgShopBuyOK";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    int32_t mGoodsId = 0, mRet = 0;
    int32_t mItemId = 0, mItemNum = 0;  // what the player got
    void stream(Stream& s) { s(mUid, mShopId, mGoodsId, mRet, mItemId, mItemNum); }
};

inline constexpr int32_t SEND_REFRESH_ID = 415;
struct JexMsgShopRefresh {
    static constexpr int kId = SEND_REFRESH_ID;
    static constexpr auto kName = "JexMsgShopRefresh";
    static constexpr bool kResent = false;  // it would throw away what he hasn't seen
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    void stream(Stream& s) { s(mUid, mShopId); }
};

inline constexpr int32_t REFRESH_OR_NOT = 416;
struct JexMsgShopRefreshOK {
    static constexpr int kId = REFRESH_OR_NOT;
    static constexpr auto kName = "JexMsgShopRefreshOK";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_GENERAL;
    int32_t mRet = 0;
    void stream(Stream& s) { s(mUid, mShopId, mRet); }
};

inline constexpr int32_t MSG_DEF_C2S_417 = 417;
/// What the merchant of the relic run has.
struct YJMsgCSShop {
    static constexpr int kId = MSG_DEF_C2S_417;
    static constexpr auto kName = "YJMsgCSShop";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_RELIC_RUN;
    void stream(Stream& s) { s(mUid, mShopId); }
};

inline constexpr int32_t MSG_DEF_S2C_418 = 418;
struct YJMsgSCShopGet {
    static constexpr int kId = MSG_DEF_S2C_418;
    static constexpr auto kName = "YJMsgSCShopGet";
    int64_t mUid = 0;
    ShopId mShopId = SHOP_RELIC_RUN;
    std::vector<QvShopGoods> mGoodsList;
    void stream(Stream& s) { s(mUid, mShopId, mGoodsList); }
};
