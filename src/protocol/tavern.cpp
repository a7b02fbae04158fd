#include "protocol/tavern.h"

void add_tavern_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgPubInit>();
    all.add<JexMsgPubGet, JexMsgRecruit, JexMsgRecruitBack, JexMsgPubSelHeroMsg, JexMsgPubSelHeroMsgAck>();
}
