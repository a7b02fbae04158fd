#include "protocol/tarot.h"

void add_tarot_messages(MessageCatalogue& all) {
    all.add<JexMsgActTarotDataMsg, JexMsgActTarotDataMsgAck, JexMsgActTarotOpMsg, JexMsgActTarotOpMsgAck,
            JexMsgActTarotTaskMsg, JexMsgActTarotTaskMsgAck>();
}
