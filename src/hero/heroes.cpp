#include "hero/heroes.h"

#include "hero/replies.h"

void add_heroes() { hear_hero_replies(); }
