#include "protocol/rune.h"

void add_rune_messages(MessageCatalogue& all) {
    all.add_questions<JexRuneInfoMsg, JexSlotGetMsg>();
    all.add<JexRuneInfoMsgAck, JexMakeRuneMsg, JexMakeRuneMsgAck, JexAppraiseMsg, JexAppraiseMsgAck, JexSlotGetMsgAck,
            JexRuneDevelopMsg, JexRuneDevelopMsgAck, JexSlotReplaceMsg, JexSlotReplaceMsgAck, JexStarUpMsg,
            JexStarUpMsgAck, JexRuneResolveMsg, JexRuneResolveMsgAck, JexRuneClearMsg, JexRuneClearMsgAck>();
}
