#include "mini_games/mini_games.h"

void add_mini_games() {}
