#include "protocol/gift.h"

void add_gift_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgLimitGiftDataMsg, JexMsgGiftMallMsg, JexMsgXSJXDataMsg, JexMsgFundDataMsg,
                      JexMsgSLZXDataMsg, JexMsgOnlineDataMsg, JexMsgBlindBoxDataMsg, JexMsgMulItemDataMsg>();
    all.add<JexMsgLimitGiftDataMsgAck, JexMsgGiftMallMsgAck, JexMsgGiftMallBuyMsg, JexMsgGiftMallBuyMsgAck,
            JexMsgXSJXDataMsgAck, JexMsgFundDataMsgAck, JexMsgFundGetMsg, JexMsgFundGetMsgAck, JexMsgFundMsgAck,
            JexMsgSLZXDataMsgAck, JexMsgSLZXGetMsg, JexMsgSLZXGetMsgAck, JexMsgOnlineDataMsgAck, JexMsgOnlineGetMsg,
            JexMsgOnlineGetMsgAck, JexMsgOnlineMsgAck, JexMsgBlindBoxDataMsgAck, JexMsgBlindBoxGetMsg,
            JexMsgBlindBoxGetMsgAck, JexMsgMulItemDataMsgAct, JexMsgMulItemGetMsg, JexMsgMulItemGetMsgAct>();
}
