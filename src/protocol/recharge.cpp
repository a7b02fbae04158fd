#include "protocol/recharge.h"

void add_recharge_messages(MessageCatalogue& all) {
    all.add<JexMsgRechargeGiftDataMsg, JexMsgRechargeGiftDataMsgAck, JexMsgRechargeGiftGetMsg,
            JexMsgRechargeGiftGetMsgAck, JexMsgDailyRechargeDataMsg, JexMsgDailyRechargeDataMsgAck,
            JexMsgDailyRechargeMsgAck, JexMsgDailyRechargeGetMsg, JexMsgDailyRechargeGetMsgAck, JexMsgLCHLDataMsg,
            JexMsgLCHLDataMsgAck, JexMsgLCHLGetMsg, JexMsgLCHLGetMsgAck, JexMsgLCHLMsgAck, JexMsgKFKHDataMsg,
            JexMsgKFKHDataMsgAck, JexMsgKFKHGetMsg, JexMsgKFKHGetMsgAck, JexMsgKFKHMsgAck>();
}
