#include "battle/course/battles.h"

void add_battles() {}
