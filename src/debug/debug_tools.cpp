#include "debug/debug_tools.h"

void add_debug() {}
