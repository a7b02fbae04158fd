#include "protocol/building.h"

void add_building_messages(MessageCatalogue& all) {
    all.add<JexGetCastleMsg, JexGetCastleMsgAck, JexCastleUpMsg, JexCastleUpMsgAck, JexGetBuildMsg, JexGetBuildMsgAck,
            JexBuildUpMsg, JexBuildUpMsgAck, JexTalentUpMsg, JexTalentUpMsgAck, JexTalentResetMsg, JexTalentResetMsgAck,
            JexBuildRewardMsg, JexBuildRewardMsgAck, JexMagicUpMsg, JexMagicUpMsgAck, JexBuildDetailMsg,
            JexBuildDetailMsgAck, JexMagicDetailMsg, JexMagicDetailMsgAck, JexRewardDetailMsg, JexRewardDetailMsgAck>();
}
