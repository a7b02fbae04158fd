#include "protocol/arena.h"

void add_arena_messages(MessageCatalogue& all) {
    all.add_questions<JxMsgArenaReq, JxMsgABriefReq, JexMsgBatRecordReq>();
    all.add<JxMsgArenaRst, JxMsgABriefRst, JxMsgABuyItemReq, JxMsgABuyItemRst, JxMsgAUserRefreshReq,
            JxMsgAUserRefreshRst, JexMsgBatRecordRst, JxMsgBatAgainReq, JxMsgBatAgainRst>();
}
