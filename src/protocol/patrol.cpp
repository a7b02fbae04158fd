#include "protocol/patrol.h"

void add_patrol_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActXunShiDataMsg, JexMsgActXunShiTHDataMsg>();
    all.add<JexMsgActXunShiDataMsgAck, JexMsgActXunShiOpMsg, JexMsgActXunShiOpMsgAck, JexMsgActXunShiBuyMsg,
            JexMsgActXunShiBuyMsgAck, JexMsgActXunShiGetMsg, JexMsgActXunShiGetMsgAck, JexMsgActXunShiZBuyMsg,
            JexMsgActXunShiZBuyMsgAck, JexMsgActXunShiTHDataMsgAck, JexMsgActXunShiTHGetMsg, JexMsgActXunShiTHGetMsgAck,
            JexMsgActXunShiTHNotifyMsgAck>();
}
