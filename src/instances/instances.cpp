#include "instances/instances.h"

void add_instances() {}
