#include "protocol/patrol.h"

void add_patrol_messages(MessageCatalogue& all) {
    all.add<JexMsgActXunShiDataMsg, JexMsgActXunShiDataMsgAck, JexMsgActXunShiOpMsg, JexMsgActXunShiOpMsgAck,
            JexMsgActXunShiBuyMsg, JexMsgActXunShiBuyMsgAck, JexMsgActXunShiGetMsg, JexMsgActXunShiGetMsgAck,
            JexMsgActXunShiZBuyMsg, JexMsgActXunShiZBuyMsgAck, JexMsgActXunShiTHDataMsg, JexMsgActXunShiTHDataMsgAck,
            JexMsgActXunShiTHGetMsg, JexMsgActXunShiTHGetMsgAck, JexMsgActXunShiTHNotifyMsgAck>();
}
