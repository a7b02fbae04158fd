#include "castle/castle.h"

void add_castle() {}
