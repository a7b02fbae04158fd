#include "tavern/tavern.h"

void add_tavern() {}
