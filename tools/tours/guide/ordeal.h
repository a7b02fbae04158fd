#pragma once

#include "walk.h"

/// Takes the visits to the wrong server, each in a process of its own, so that one run tells of every crash and hang.
/// Without SEEDS=first-last or ONLY= in the environment it is an eighth of them, always the same. SHARE=2/4 keeps to
/// the second of every four, for runs side by side.
bool survives_wrong_server(const Walk& wish);
/// The same with a latecomer (latecomer.h), who looks whether each price is the one that he is shown.
bool pays_as_shown(const Walk& wish);
/// The same with windows that are left open (left_open.h), and that have to say what fresh ones do.
bool shows_what_is_true(const Walk& wish);
