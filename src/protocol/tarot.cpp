#include "protocol/tarot.h"

void add_tarot_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActTarotDataMsg>();
    all.add<JexMsgActTarotDataMsgAck, JexMsgActTarotOpMsg, JexMsgActTarotOpMsgAck, JexMsgActTarotTaskMsg,
            JexMsgActTarotTaskMsgAck>();
}
