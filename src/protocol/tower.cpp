#include "protocol/tower.h"

void add_tower_messages(MessageCatalogue& all) {
    all.add<JexGetSkyListMsg, JexGetSkyListMsgAck, JexGetTowerDetailMsg, JexGetTowerDetailMsgAck, JexGetTowerRewardMsg,
            JexGetTowerRewardMsgAck, JexTowerChallengeMsg, JexTowerChallengeMsgAck>();
}
