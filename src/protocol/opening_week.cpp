#include "protocol/opening_week.h"

void add_opening_week_messages(MessageCatalogue& all) {
    all.add<JexMsgActSevenDayGiftMsg, JexMsgActSevenDayGiftMsgAck, JexMsgActSevenDayGiftGetMsg,
            JexMsgActSevenDayGiftGetMsgAck, JexMsgActSthRewardDataMsg, JexMsgActSthRewardDataMsgAck,
            JexMsgActSthRewardGetMsg, JexMsgActSthRewardGetMsgAck, JexMsgActSthRewardTaskMsgAck,
            JexMsgActKFQinDianDataMsg, JexMsgActKFQinDianDataMsgAck>();
}
