#include "protocol/server_opening.h"

void add_server_opening_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgServerKFDataMsg>();
    all.add<JexMsgServerKFDataMsgAck>();
}
