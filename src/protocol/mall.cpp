#include "protocol/mall.h"

void add_mall_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgVipDataMsg, JexMsgMonthCardDataMsg, JexMsgMemPrivilegeDataMsg>();
    all.add<JexMsgVipDataMsgAck, JexMsgVipGetRewMsg, JexMsgVipGetRewMsgAck, JexMsgVipBuyRewMsg, JexMsgVipBuyRewMsgAck,
            JexMsgMonthCardDataMsgAck, JexMsgMCardRewardGetMsg, JexMsgMCardRewardGetMsgAck,
            JexMsgMemPrivilegeDataMsgAck, JexMsgMallBuyMsgAck, JexMsgCashCowMsg, JexMsgCashCowMsgAck>();
}
