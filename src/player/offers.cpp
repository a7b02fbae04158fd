#include "player/offers.h"

#include "base/clock.h"
#include "base/log.h"
#include "net/message_node.h"
#include "player/events.h"
#include "player/messages.h"
#include "player/popups.h"
#include "tables/red_ids.h"

bool can_buy_tq_gift(int32_t gift) {
    const auto found = offers().gifts.find(gift);
    return found == offers().gifts.end() || found->second == 0;
}

void close_tq_gift_buy(int32_t gift) { offers().gifts[gift] = 1; }

namespace {

void hear_shops(QvMsgNode& world) {
    world.on([](const JexMsgShopGet& list) {
        Offers::Shop& shop = offers().shops[list.mShopId] = {list.mGoodsList, list.mRreshCount};
        std::ranges::stable_sort(shop.goods, {}, &QvShopGoods::goodsId);
        update_red_dot(RID_SHOP_301041);
    });
    world.on([](const JexMsgShopBuyOK& bought) {
        if (bought.mRet != 0) return;
        for (QvShopGoods& goods : offers().shops[bought.mShopId].goods) {
            if (goods.goodsId == bought.mGoodsId) goods.itemState = 1;
        }
        update_red_dot(RID_SHOP_301041);
    });
}

void hear_exchange(QvMsgNode& world) {
    world.on([](const MsgSCExchGET& all) {
        if (all.mCodes != 0) return show_tips_pop("闪耀兑换数据获取失败");
        events().raise(PUB_EXCH_INIT, all);
    });
    world.on([](const MsgSCOnExch& done) {
        if (done.mCodes != 0) return show_tips_pop("闪耀兑换失败");
        events().raise(PUB_EXCH_EVN, done);
    });
}

}  // namespace

void hear_offer_messages(QvMsgNode& world) {
    hear_shops(world);
    hear_exchange(world);
    world.on([](const MsgSCDayBUY& today) {
        if (today.mCodes != 0) return log_line("Er1164", {{"Code", today.mCodes}});
        offers().deals = today.mDatas;
        offers().deals_change_at = game_clock().steady() + today.mRefTM;
        events().raise(EVN_CITY_MENU);
        events().raise(EVN_BUY_DAILY);
    });
    world.on([](const SCRnkUseGET& reply) {
        if (reply.mCodes != 0) log_line("Er1166", {{"Code", reply.mCodes}});
        offers().spending = reply.mRnkInf;
        events().raise(RNK_USE_EVN);
        events().raise(RNK_USE_RED);
    });
    world.on([](const SCYJiuCrd& reply) {
        if (reply.mCodes != 0) return;
        for (const auto& [gift, state] : reply.mGiftSt) offers().gifts[gift] = state;
        for (const auto* key : {&EVN_YJIU_CARD, &EVN_PRI_MTH, &EVN_PRI_SUPER, &EVN_MALL_RED}) events().raise(*key);
    });
    world.on([](const SCSuperTQ& reply) {
        if (reply.mCodes != 0) return;
        offers().super_boxes = reply.mRwnCnt;
        offers().gifts[prisup_crd_gift_id] = reply.mPaySta;
        events().raise(EVN_PRI_SUPER);
        events().raise(EVN_MALL_RED);
    });
}
