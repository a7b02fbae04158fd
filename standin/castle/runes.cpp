// The runes of the castle.

#include "protocol/rune.h"
#include "standin/server.h"

void answer_runes(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexRuneInfoMsg& ask) {  // the first part begins the list, the last one ends it
        servers.push(JexRuneInfoMsgAck{0, ask.mType, PART_FIRST, account.runes[ask.mType]});
        return JexRuneInfoMsgAck{0, ask.mType, PART_LAST, {}};
    });
    servers.on([&](const JexSlotGetMsg& ask) {
        JexSlotGetMsgAck slot = account.rune_slots[ask.mType];
        slot.mType = ask.mType;
        return slot;
    });
    servers.on([&](const JexSlotReplaceMsg& ask) {
        account.rune_slots[ask.mType].mCurLogicId = ask.mLogicId;
        return JexSlotReplaceMsgAck{0, ask.mType, ask.mLogicId};
    });
    servers.on([&](const JexStarUpMsg& ask) {
        return JexStarUpMsgAck{0, ask.mType, ++account.rune_slots[ask.mType].mMaxStarLv};
    });
}
