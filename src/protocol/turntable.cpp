#include "protocol/turntable.h"

void add_turntable_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActTurntableDataMsg>();
    all.add<JexMsgActTurntableDataMsgAck, JexMsgActTurntableOpMsg, JexMsgActTurntableOpMsgAck, JexMsgActTurntableBuyMsg,
            JexMsgActTurntableBuyMsgAck>();
}
