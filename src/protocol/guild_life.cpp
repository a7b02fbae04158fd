#include "protocol/guild_life.h"

void add_guild_life_messages(MessageCatalogue& all) {
    all.add<JexMsgMeSubInfoSend, JexMsgMeSubInfoGet, JexMsgUnOPTExSend, JexMsgUnOPTExGet, JexMsgDuneSend, JexMsgDuneGet,
            JexMsgLogSend, JexMsgLogGet, JexMsgURankHurtReq, JexMsgURankHurtRet, JexMsgPRankHurtReq,
            JexMsgPRankHurtRet>();
}
