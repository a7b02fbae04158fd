#pragma once

#include "relic_run/model/card.h"
#include "relic_run/run_screen.h"

/// One card of the bags, large, with its figures, skills and story. A touch beside it closes it.
void create_yij_card_view(RunScreen& screen, int64_t id);
void show_gained_card(RunScreen& screen, const QvYJCardCFG& card);  // the same; then it flies to its bag
