// The little games that are open to the player.

#include "protocol/mini_game.h"
#include "standin/server.h"

void answer_mini_games(StandIn& servers) {
    servers.on([](const JexMygameGetInfo&) {
        JexMygameGetInfoAck games;
        for (const MiniGame game : {GT_TTXI, GT_FRAME, GT_FIND, GT_DROP}) {
            games.mGameInfoList.push_back({.mGameType = game, .mStat = 1});
        }
        return games;
    });
}
