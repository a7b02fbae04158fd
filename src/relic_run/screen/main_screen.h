#pragma once

#include "protocol/records.h"

/// The run's screen: the map between two bars, with the time that is left, the rewards and the bags. It asks the server
/// for the run, and goes again where that takes too long.
void create_yiji_main();

void show_room_items(const std::vector<CfgCountPair>& items);  // in the reward window, if there are any
