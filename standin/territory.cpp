// The player's standing in the territory: his title, his warrants, and the little games that are open to him.

#include "protocol/mini_game.h"
#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "standin/server.h"

void answer_territory(StandIn& servers) {
    servers.on([](const JxGetTitleInfoMsg& ask) { return JxGetTitleInfoMsgAck{.mUid = ask.mUid, .mTitleId = 5}; });
    servers.on([](const JxGetTotalTaskMsg&) { return JxGetTotalTaskMsgAck{.mRwdCard = 12'600, .mIsEnd = 1}; });
    servers.on([](const JexMygameGetInfo&) {
        JexMygameGetInfoAck games;
        for (const MiniGame game : {GT_TTXI, GT_FRAME, GT_FIND, GT_DROP}) {
            games.mGameInfoList.push_back({.mGameType = game, .mStat = 1});
        }
        return games;
    });
}
