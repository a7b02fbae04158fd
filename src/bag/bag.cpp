#include "bag/bag.h"

void add_bag() {}
