#include "protocol/task.h"

void add_task_messages(MessageCatalogue& all) {
    all.add<JexMsgCommonTaskDataMsg, JexMsgCommonTaskDataMsgAck, JexMsgMainTaskDataMsg, JexMsgMainTaskDataMsgAck,
            JexMsgTaskRewardGetMsg, JexMsgTaskRewardGetMsgAck, JexMsgTaskDataMsgAck, JexMsgMainTaskMsg,
            JexMsgMainTaskMsgAck, JexMsgMainTaskGetMsg, JexMsgMainTaskGetMsgAck>();
}
