#include "protocol/rune.h"

void add_rune_messages(MessageCatalogue& all) {
    all.add<JexRuneInfoMsg, JexRuneInfoMsgAck, JexMakeRuneMsg, JexMakeRuneMsgAck, JexAppraiseMsg, JexAppraiseMsgAck,
            JexSlotGetMsg, JexSlotGetMsgAck, JexRuneDevelopMsg, JexRuneDevelopMsgAck, JexSlotReplaceMsg,
            JexSlotReplaceMsgAck, JexStarUpMsg, JexStarUpMsgAck, JexRuneResolveMsg, JexRuneResolveMsgAck,
            JexRuneClearMsg, JexRuneClearMsgAck>();
}
