#include "protocol/hero.h"

void add_hero_messages(MessageCatalogue& all) {
    all.add_questions<JexUserHeroGetReq, JexMsgHeroBagGet, JexMsgHeroDrawingsGet>();
    all.add<JexMsgHeroBagInit, JexMsgBagAdd, JexMsgBagAddBack, JexHeroArtifactOPTSend, JexHeroArtifactOPTBack,
            JexMsgHeroDrawingsInit, JexMsgSendGetRequest, JexMsgGotReward, JexUserHeroGetRst, JexHeroLockReq,
            JexHeroLockRst, JexHeroZHMsg, JexHeroZHMsgAck>();
}
