#include "protocol/tower_defence.h"

void add_tower_defence_messages(MessageCatalogue& all) {
    all.add<JexMsgTowerDefDataMsg, JexMsgTowerDefDataMsgAck, JexMsgTowerDefGetMsg, JexMsgTowerDefGetMsgAck,
            TdMsgCSFullStar, TdMsgSCFullStar, TdMsgSCOverArg>();
}
