#pragma once

#include <cstdint>

// When activities and offers run.

/// The system is shown, and now lies between its start and its end.
bool is_in_its_time(int32_t system);
