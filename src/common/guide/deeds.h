#pragma once

#include "tables/guide.h"

/// The player has done long ago what this step would have him do, as far as his own heroes tell. What they don't, the
/// screens answer.
bool is_done_already(const GuideCsv& step);
