#include "protocol/welfare.h"

void add_welfare_messages(MessageCatalogue& all) {
    all.add<JexMsgActSignInDataMsg, JexMsgActSignInDataMsgAck, JexMsgActSignInGetMsg, JexMsgActSignInGetMsgAck,
            JexMsgLevelGiftDataMsg, JexMsgLevelGiftDataMsgAck, JexMsgLevelGiftGetMsg, JexMsgLevelGiftGetMsgAck,
            JexMsgLevelGiftNotifyMsgAck>();
}
