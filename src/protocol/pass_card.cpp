#include "protocol/pass_card.h"

void add_pass_card_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgPassCardDataMsg>();
    all.add<JexMsgPassCardDataMsgAck, JexMsgPassCardGetRewMsg, JexMsgPassCardGetRewMsgAck, JexMsgPassCardPointBuyMsg,
            JexMsgPassCardPointBuyMsgAck>();
}
