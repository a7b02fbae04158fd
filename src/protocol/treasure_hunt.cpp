#include "protocol/treasure_hunt.h"

void add_treasure_hunt_messages(MessageCatalogue& all) {
    all.add<JexMsgTreasureDataMsg, JexMsgTreasureDataMsgAck, JexMsgTreasureSelMsg, JexMsgTreasureSelMsgAck,
            JexMsgTreasureOpenMsg, JexMsgTreasureOpenMsgAck, JexMsgTreasureGoMsg, JexMsgTreasureGoMsgAck,
            JexMsgActDuiHuanDataMsg, JexMsgActDuiHuanDataMsgAck, JexMsgActDuiHuanGetMsg, JexMsgActDuiHuanGetMsgAck>();
}
