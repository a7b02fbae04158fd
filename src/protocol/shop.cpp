#include "protocol/shop.h"

void add_shop_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgShopSend, YJMsgCSShop>();
    all.add<JexMsgShopGet, JexMsgShopBuy, JexMsgShopBuyOK, JexMsgShopRefresh, JexMsgShopRefreshOK, YJMsgSCShopGet>();
}
