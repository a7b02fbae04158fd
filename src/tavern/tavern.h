#pragma once

#include "tavern/result/result.h"  // a gift shows its ten heroes on the tavern's cards too

/// The tavern, where heroes are drawn and exchanged.
void add_tavern();
