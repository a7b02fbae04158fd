#include "protocol/mini_game.h"

void add_mini_game_messages(MessageCatalogue& all) {
    all.add<JexMygameGetInfo, JexMygameGetInfoAck, JexMygameCulScore, JexMygameCulScoreAck, JexIsRefreshMsg,
            JexIsRefreshMsgAck, JexGetRwdMsg, JexGetRwdMsgAck, JexIlluResultMsgAck, JexGetIlluListMsg,
            JexGetIlluListMsgAck, JexUpdateIlluMsgAck>();
}
