#include "battle/placement/placement.h"

void add_placement_battle() {}
