#include "arena/arena.h"

void add_arena() {}
