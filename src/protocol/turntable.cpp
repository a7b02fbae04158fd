#include "protocol/turntable.h"

void add_turntable_messages(MessageCatalogue& all) {
    all.add<JexMsgActTurntableDataMsg, JexMsgActTurntableDataMsgAck, JexMsgActTurntableOpMsg,
            JexMsgActTurntableOpMsgAck, JexMsgActTurntableBuyMsg, JexMsgActTurntableBuyMsgAck>();
}
