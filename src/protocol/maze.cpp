#include "protocol/maze.h"

void add_maze_messages(MessageCatalogue& all) {
    all.add<JexMsgActMazeTaskDataMsg, JexMsgActMazeTaskDataMsgAck, JexMsgActMazeTaskGetMsg, JexMsgActMazeTaskGetMsgAck,
            JexMsgActMazeBoxGetMsg, JexMsgActMazeBoxGetMsgAck, JexMsgActMazeTaskNotifyMsgAck, JexMsgActDoubleDataMsg,
            JexMsgActDoubleDataMsgAck>();
}
