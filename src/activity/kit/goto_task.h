#pragma once

#include <cstdint>

/// Opens the feature in which an event's task of this type is done; nothing for a type that has none.
void gotoTask(int32_t type);
