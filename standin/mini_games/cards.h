#pragma once

#include <map>
#include <vector>

#include "base/cells.h"
#include "protocol/mini_game.h"

class StandIn;

/// The cards that the player has collected, by their ids.
struct CardBox {
    std::map<int32_t, IlluInfo> cards;
    bool tells_change_first = false;  // a claimed card's change comes before the claim's reply
};

/// What he has played today, and won.
struct MiniGames {
    std::map<MiniGame, GameBase> games;
    int32_t week_gold = 0;
};

/// He gains so many of each, or loses them where the count is negative; the client hears of it.
void change_cards(StandIn& servers, const std::vector<ItemCount>& by);
