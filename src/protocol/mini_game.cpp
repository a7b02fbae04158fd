#include "protocol/mini_game.h"

void add_mini_game_messages(MessageCatalogue& all) {
    all.add_questions<JexMygameGetInfo, JexGetIlluListMsg>();
    all.add<JexMygameGetInfoAck, JexMygameCulScore, JexMygameCulScoreAck, JexIsRefreshMsg, JexIsRefreshMsgAck,
            JexGetRwdMsg, JexGetRwdMsgAck, JexIlluResultMsgAck, JexGetIlluListMsgAck, JexUpdateIlluMsgAck>();
}
