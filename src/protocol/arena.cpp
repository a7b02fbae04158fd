#include "protocol/arena.h"

void add_arena_messages(MessageCatalogue& all) {
    all.add_questions<JxMsgABriefReq, JexMsgBatRecordReq>();
    all.add<JxMsgArenaReq, JxMsgArenaRst, JxMsgABriefRst, JxMsgABuyItemReq, JxMsgABuyItemRst, JxMsgAUserRefreshReq,
            JxMsgAUserRefreshRst, JexMsgBatRecordRst, JxMsgBatAgainReq, JxMsgBatAgainRst>();
}
