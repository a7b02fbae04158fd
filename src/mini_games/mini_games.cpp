#include "mini_games/mini_games.h"

#include "common/hub/game_world.h"
#include "mini_games/cards.h"

void add_mini_games() { hear_in_world(hear_cards); }
