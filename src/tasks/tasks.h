#pragma once

/// Daily, weekly and main tasks, and the journey.
void add_tasks();
