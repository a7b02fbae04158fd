#include "protocol/mall.h"

void add_mall_messages(MessageCatalogue& all) {
    all.add<JexMsgVipDataMsg, JexMsgVipDataMsgAck, JexMsgVipGetRewMsg, JexMsgVipGetRewMsgAck, JexMsgVipBuyRewMsg,
            JexMsgVipBuyRewMsgAck, JexMsgMonthCardDataMsg, JexMsgMonthCardDataMsgAck, JexMsgMCardRewardGetMsg,
            JexMsgMCardRewardGetMsgAck, JexMsgMemPrivilegeDataMsg, JexMsgMemPrivilegeDataMsgAck, JexMsgMallBuyMsgAck,
            JexMsgCashCowMsg, JexMsgCashCowMsgAck>();
}
