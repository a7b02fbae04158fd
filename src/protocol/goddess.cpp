#include "protocol/goddess.h"

void add_goddess_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActGoddessDataMsg>();
    all.add<JexMsgActGoddessDataMsgAck, JexMsgActGoddessOpMsg, JexMsgActGoddessOpMsgAck>();
}
