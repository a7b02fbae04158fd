#include "protocol/tower_defence.h"

void add_tower_defence_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgTowerDefDataMsg>();
    all.add<JexMsgTowerDefDataMsgAck, JexMsgTowerDefGetMsg, JexMsgTowerDefGetMsgAck, TdMsgCSFullStar, TdMsgSCFullStar,
            TdMsgSCOverArg>();
}
