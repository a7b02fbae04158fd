#include "protocol/territory_site.h"

void add_territory_site_messages(MessageCatalogue& all) {
    all.add<JxDispatchMinerMsg, JxDispatchMinerMsgAck, JxMineGoodsMsg, JxMineGoodsMsgAck, JxUnlockSpringAgainMsg,
            JxUnlockSpringAgainMsgAck, JxMarketExchangeMsg, JxMarketExchangeMsgAck, JxOpInnMsg, JxOpInnMsgAck,
            JxInnFeastMsg, JxInnFeastMsgAck, JxEventRewardMsg, JxEventRewardMsgAck>();
}
