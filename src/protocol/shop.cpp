#include "protocol/shop.h"

void add_shop_messages(MessageCatalogue& all) {
    all.add<JexMsgShopSend, JexMsgShopGet, JexMsgShopBuy, JexMsgShopBuyOK, JexMsgShopRefresh, JexMsgShopRefreshOK,
            YJMsgCSShop, YJMsgSCShopGet>();
}
