// The player's standing in the territory: his title and his warrants.

#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "standin/server.h"

void answer_territory(StandIn& servers) {
    servers.on([](const JxGetTitleInfoMsg& ask) { return JxGetTitleInfoMsgAck{.mUid = ask.mUid, .mTitleId = 5}; });
    servers.on([](const JxGetTotalTaskMsg&) { return JxGetTotalTaskMsgAck{.mRwdCard = 12'600, .mIsEnd = 1}; });
}
