#include "protocol/welfare.h"

void add_welfare_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActSignInDataMsg, JexMsgLevelGiftDataMsg>();
    all.add<JexMsgActSignInDataMsgAck, JexMsgActSignInGetMsg, JexMsgActSignInGetMsgAck, JexMsgLevelGiftDataMsgAck,
            JexMsgLevelGiftGetMsg, JexMsgLevelGiftGetMsgAck, JexMsgLevelGiftNotifyMsgAck>();
}
