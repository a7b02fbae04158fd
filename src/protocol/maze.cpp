#include "protocol/maze.h"

void add_maze_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActMazeTaskDataMsg, JexMsgActDoubleDataMsg>();
    all.add<JexMsgActMazeTaskDataMsgAck, JexMsgActMazeTaskGetMsg, JexMsgActMazeTaskGetMsgAck, JexMsgActMazeBoxGetMsg,
            JexMsgActMazeBoxGetMsgAck, JexMsgActMazeTaskNotifyMsgAck, JexMsgActDoubleDataMsgAck>();
}
