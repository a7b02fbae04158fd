#include "protocol/pass_card.h"

void add_pass_card_messages(MessageCatalogue& all) {
    all.add<JexMsgPassCardDataMsg, JexMsgPassCardDataMsgAck, JexMsgPassCardGetRewMsg, JexMsgPassCardGetRewMsgAck,
            JexMsgPassCardPointBuyMsg, JexMsgPassCardPointBuyMsgAck>();
}
