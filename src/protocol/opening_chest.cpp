#include "protocol/opening_chest.h"

void add_opening_chest_messages(MessageCatalogue& all) { all.add<JexMsgActKFQHOpMsg, JexMsgActKFQHOpMsgAck>(); }
