#pragma once

#include <vector>

#include "tables/growth.h"

struct QvBagHERO;

/// What the hero's last waking up has brought, line by line. The hero itself stays as it is.
std::vector<WakeUpChange> GetWakeUpAtrChange(const QvBagHERO& hero);
