#include "protocol/week_card.h"

void add_week_card_messages(MessageCatalogue& all) {
    all.add<JexMsgActZKDataMsg, JexMsgActZKDataMsgAck, JexMsgActZKGetMsg, JexMsgActZKGetMsgAck, CSLumZKREQ, SCLumZKREQ,
            CSLumZKGet, SCLumZKGet>();
}
