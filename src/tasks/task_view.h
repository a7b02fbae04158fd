#pragma once

#include "tasks/task_ctrl.h"

/// The window of the daily, weekly and main tasks, in place of an open one.
void createTaskUI(TaskTab tab = TaskTab::Daily);
