#include "hero/heroes.h"

void add_heroes() {}
