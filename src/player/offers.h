#pragma once

#include <cstdint>
#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/shop.h"
#include "protocol/small_activities.h"

// Offers and privileges that the hall itself knows of, whichever window is open.

inline constexpr int32_t prisup_crd_gift_id = 260010;  // the super privilege

struct Offers {
    std::vector<DailyDeal> deals;      // of today,
    double deals_change_at = 0;        // until then, by the game's steady clock
    SpendRanking spending;             // mRnkUse
    std::map<int32_t, int32_t> gifts;  // privilege gifts: other than 0 is bought
    int32_t super_boxes = 0;           // rewards of the super privilege that wait to be taken

    struct Shop {
        std::vector<QvShopGoods> goods;  // by their number
        int32_t renewed = 0;             // how often by the player himself
    };
    std::map<int32_t, Shop> shops;  // by ShopId; those whose list has come
};
inline Offers& offers() { return session().get<Offers>(); }

bool can_buy_tq_gift(int32_t gift);
/// Bought, though the server hasn't said so yet.
void close_tq_gift_buy(int32_t gift);
inline int32_t get_super_boxs() { return offers().super_boxes; }

inline constexpr EventKey<MsgSCExchGET> PUB_EXCH_INIT{"PubExchInit"};  // for whoever has asked for the exchange
inline constexpr EventKey<MsgSCOnExch> PUB_EXCH_EVN{"PubExch"};        // something was exchanged
inline constexpr EventKey<> RNK_USE_EVN{"RnkUse"};
inline constexpr EventKey<> RNK_USE_RED{"RnkUseRed"};
