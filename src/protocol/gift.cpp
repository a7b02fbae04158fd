#include "protocol/gift.h"

void add_gift_messages(MessageCatalogue& all) {
    all.add<JexMsgLimitGiftDataMsg, JexMsgLimitGiftDataMsgAck, JexMsgGiftMallMsg, JexMsgGiftMallMsgAck,
            JexMsgGiftMallBuyMsg, JexMsgGiftMallBuyMsgAck, JexMsgXSJXDataMsg, JexMsgXSJXDataMsgAck, JexMsgFundDataMsg,
            JexMsgFundDataMsgAck, JexMsgFundGetMsg, JexMsgFundGetMsgAck, JexMsgFundMsgAck, JexMsgSLZXDataMsg,
            JexMsgSLZXDataMsgAck, JexMsgSLZXGetMsg, JexMsgSLZXGetMsgAck, JexMsgOnlineDataMsg, JexMsgOnlineDataMsgAck,
            JexMsgOnlineGetMsg, JexMsgOnlineGetMsgAck, JexMsgOnlineMsgAck, JexMsgBlindBoxDataMsg,
            JexMsgBlindBoxDataMsgAck, JexMsgBlindBoxGetMsg, JexMsgBlindBoxGetMsgAck, JexMsgMulItemDataMsg,
            JexMsgMulItemDataMsgAct, JexMsgMulItemGetMsg, JexMsgMulItemGetMsgAct>();
}
