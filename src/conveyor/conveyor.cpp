#include "conveyor/conveyor.h"

void add_conveyor() {}
