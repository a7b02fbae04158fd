#include "tasks/tasks.h"

void add_tasks() {}
