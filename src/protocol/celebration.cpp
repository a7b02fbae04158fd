#include "protocol/celebration.h"

void add_celebration_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActHeroTrialDataMsg, JexMsgActHeroTrialTaskDataMsg, JexMsgActPyramidDataMsg,
                      JexMsgActNoviceGiftDataMsg, JexMsgActHeroHelpDataMsg>();
    all.add<JexMsgActHeroTrialDataMsgAck, JexMsgActHeroTrialTaskDataMsgAck, JexMsgActHeroTrialTaskGetMsg,
            JexMsgActHeroTrialTaskGetMsgAck, JexMsgActHeroTrialTaskMsgAck, JexMsgActHeroTrialRedMsgAck,
            JexMsgActPyramidDataMsgAck, JexMsgActPyramidGetMsg, JexMsgActPyramidGetMsgAck,
            JexMsgActNoviceGiftDataMsgAck, JexMsgActHeroHelpDataMsgAck, JexMsgActHeroHelpTaskGetMsg,
            JexMsgActHeroHelpTaskGetMsgAck, JexMsgActHeroHelpGetMsg, JexMsgActHeroHelpGetMsgAck,
            JexMsgActHeroHelpTaskMsgAck>();
}
