#include "protocol/hero.h"

void add_hero_messages(MessageCatalogue& all) {
    all.add<JexMsgHeroBagGet, JexMsgHeroBagInit, JexMsgBagAdd, JexMsgBagAddBack, JexHeroArtifactOPTSend,
            JexHeroArtifactOPTBack, JexMsgHeroDrawingsGet, JexMsgHeroDrawingsInit, JexMsgSendGetRequest,
            JexMsgGotReward, JexUserHeroGetReq, JexUserHeroGetRst, JexHeroLockReq, JexHeroLockRst, JexHeroZHMsg,
            JexHeroZHMsgAck>();
}
