#include "protocol/celebration.h"

void add_celebration_messages(MessageCatalogue& all) {
    all.add<JexMsgActHeroTrialDataMsg, JexMsgActHeroTrialDataMsgAck, JexMsgActHeroTrialTaskDataMsg,
            JexMsgActHeroTrialTaskDataMsgAck, JexMsgActHeroTrialTaskGetMsg, JexMsgActHeroTrialTaskGetMsgAck,
            JexMsgActHeroTrialTaskMsgAck, JexMsgActHeroTrialRedMsgAck, JexMsgActPyramidDataMsg,
            JexMsgActPyramidDataMsgAck, JexMsgActPyramidGetMsg, JexMsgActPyramidGetMsgAck, JexMsgActNoviceGiftDataMsg,
            JexMsgActNoviceGiftDataMsgAck, JexMsgActHeroHelpDataMsg, JexMsgActHeroHelpDataMsgAck,
            JexMsgActHeroHelpTaskGetMsg, JexMsgActHeroHelpTaskGetMsgAck, JexMsgActHeroHelpGetMsg,
            JexMsgActHeroHelpGetMsgAck, JexMsgActHeroHelpTaskMsgAck>();
}
