#pragma once

#include "relic_run/run_screen.h"

// The cards of the run, four to a row, as they are when the bag opens. A touch shows one large.

void create_yij_hero_bag(RunScreen& screen);  // heroes with their wounds
void create_yij_card_bag(RunScreen& screen);  // properties
