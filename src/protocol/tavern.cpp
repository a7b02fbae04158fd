#include "protocol/tavern.h"

void add_tavern_messages(MessageCatalogue& all) {
    all.add<JexMsgPubInit, JexMsgPubGet, JexMsgRecruit, JexMsgRecruitBack, JexMsgPubSelHeroMsg,
            JexMsgPubSelHeroMsgAck>();
}
