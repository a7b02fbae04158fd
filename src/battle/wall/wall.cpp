#include "battle/wall/wall.h"

void add_wall_battle() {}
