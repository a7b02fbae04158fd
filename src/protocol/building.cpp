#include "protocol/building.h"

void add_building_messages(MessageCatalogue& all) {
    all.add_questions<JexBuildDetailMsg, JexGetCastleMsg, JexGetBuildMsg, JexMagicDetailMsg>();
    all.add<JexGetCastleMsgAck, JexCastleUpMsg, JexCastleUpMsgAck, JexGetBuildMsgAck, JexBuildUpMsg, JexBuildUpMsgAck,
            JexTalentUpMsg, JexTalentUpMsgAck, JexTalentResetMsg, JexTalentResetMsgAck, JexBuildRewardMsg,
            JexBuildRewardMsgAck, JexMagicUpMsg, JexMagicUpMsgAck, JexBuildDetailMsgAck, JexMagicDetailMsgAck,
            JexRewardDetailMsg, JexRewardDetailMsgAck>();
}
