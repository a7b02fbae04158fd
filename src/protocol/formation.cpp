#include "protocol/formation.h"

void add_formation_messages(MessageCatalogue& all) {
    all.add<JxMsgCSTeam, JxMsgTeamSC, JxCSTeamMdy, JxTeamMdySC, JxCSTeamPower, JxTeamPowerSC, JxTeamGetReq,
            JxTeamGetRst>();
}
