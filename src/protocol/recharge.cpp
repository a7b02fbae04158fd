#include "protocol/recharge.h"

void add_recharge_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgRechargeGiftDataMsg, JexMsgDailyRechargeDataMsg, JexMsgLCHLDataMsg, JexMsgKFKHDataMsg>();
    all.add<JexMsgRechargeGiftDataMsgAck, JexMsgRechargeGiftGetMsg, JexMsgRechargeGiftGetMsgAck,
            JexMsgDailyRechargeDataMsgAck, JexMsgDailyRechargeMsgAck, JexMsgDailyRechargeGetMsg,
            JexMsgDailyRechargeGetMsgAck, JexMsgLCHLDataMsgAck, JexMsgLCHLGetMsg, JexMsgLCHLGetMsgAck, JexMsgLCHLMsgAck,
            JexMsgKFKHDataMsgAck, JexMsgKFKHGetMsg, JexMsgKFKHGetMsgAck, JexMsgKFKHMsgAck>();
}
