#include "protocol/treasure_hunt.h"

void add_treasure_hunt_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgTreasureDataMsg, JexMsgActDuiHuanDataMsg>();
    all.add<JexMsgTreasureDataMsgAck, JexMsgTreasureSelMsg, JexMsgTreasureSelMsgAck, JexMsgTreasureOpenMsg,
            JexMsgTreasureOpenMsgAck, JexMsgTreasureGoMsg, JexMsgTreasureGoMsgAck, JexMsgActDuiHuanDataMsgAck,
            JexMsgActDuiHuanGetMsg, JexMsgActDuiHuanGetMsgAck>();
}
