#pragma once

#include "common/hub/tab_scene.h"

/// The fourth tab of the hall: the player's heroes, and the collection of all that there are.
Owned<TabScene> create_main_advace();
