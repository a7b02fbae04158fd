#include "protocol/task.h"

void add_task_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgCommonTaskDataMsg, JexMsgMainTaskDataMsg, JexMsgMainTaskMsg>();
    all.add<JexMsgCommonTaskDataMsgAck, JexMsgMainTaskDataMsgAck, JexMsgTaskRewardGetMsg, JexMsgTaskRewardGetMsgAck,
            JexMsgTaskDataMsgAck, JexMsgMainTaskMsgAck, JexMsgMainTaskGetMsg, JexMsgMainTaskGetMsgAck>();
}
