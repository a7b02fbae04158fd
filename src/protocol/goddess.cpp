#include "protocol/goddess.h"

void add_goddess_messages(MessageCatalogue& all) {
    all.add<JexMsgActGoddessDataMsg, JexMsgActGoddessDataMsgAck, JexMsgActGoddessOpMsg, JexMsgActGoddessOpMsgAck>();
}
