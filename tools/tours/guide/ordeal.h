#pragma once

#include "walk.h"

/// Takes the visits to the wrong server, each in a process of its own, so that one run tells of every crash and hang.
/// Without SEEDS=first-last in the environment, it is one seed and the first visit of each file. SHARE=2/4 keeps to
/// the second of every four visits, for runs side by side.
bool survives_wrong_server(const Walk& wish);
