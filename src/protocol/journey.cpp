#include "protocol/journey.h"

void add_journey_messages(MessageCatalogue& all) {
    all.add<AdvnMsgCSGet, AdvnMsgSCGet, AdvnMsgCSPick, AdvnMsgSCPick, AdvnMsgSCRef>();
}
