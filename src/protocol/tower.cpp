#include "protocol/tower.h"

void add_tower_messages(MessageCatalogue& all) {
    all.add_questions<JexGetSkyListMsg, JexGetTowerDetailMsg>();
    all.add<JexGetSkyListMsgAck, JexGetTowerDetailMsgAck, JexGetTowerRewardMsg, JexGetTowerRewardMsgAck,
            JexTowerChallengeMsg, JexTowerChallengeMsgAck>();
}
