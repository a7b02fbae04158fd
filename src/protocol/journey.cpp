#include "protocol/journey.h"

void add_journey_messages(MessageCatalogue& all) {
    all.add_questions<AdvnMsgCSGet>();
    all.add<AdvnMsgSCGet, AdvnMsgCSPick, AdvnMsgSCPick, AdvnMsgSCRef>();
}
