#include "protocol/arena.h"

void add_arena_messages(MessageCatalogue& all) {
    all.add<JxMsgArenaReq, JxMsgArenaRst, JxMsgABriefReq, JxMsgABriefRst, JxMsgABuyItemReq, JxMsgABuyItemRst,
            JxMsgAUserRefreshReq, JxMsgAUserRefreshRst, JexMsgBatRecordReq, JexMsgBatRecordRst, JxMsgBatAgainReq,
            JxMsgBatAgainRst>();
}
