#include "temple/temple.h"

void add_temple() {}
