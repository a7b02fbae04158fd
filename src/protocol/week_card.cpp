#include "protocol/week_card.h"

void add_week_card_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActZKDataMsg, CSLumZKREQ>();
    all.add<JexMsgActZKDataMsgAck, JexMsgActZKGetMsg, JexMsgActZKGetMsgAck, SCLumZKREQ, CSLumZKGet, SCLumZKGet>();
}
