#include "protocol/opening_week.h"

void add_opening_week_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActSevenDayGiftMsg, JexMsgActSthRewardDataMsg, JexMsgActKFQinDianDataMsg>();
    all.add<JexMsgActSevenDayGiftMsgAck, JexMsgActSevenDayGiftGetMsg, JexMsgActSevenDayGiftGetMsgAck,
            JexMsgActSthRewardDataMsgAck, JexMsgActSthRewardGetMsg, JexMsgActSthRewardGetMsgAck,
            JexMsgActSthRewardTaskMsgAck, JexMsgActKFQinDianDataMsgAck>();
}
