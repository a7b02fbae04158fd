#pragma once

#include "relic_run/model/card.h"
#include "relic_run/run_screen.h"

/// One card, large, with its figures, skills and story. A touch beside it closes it; one that has just been gained then
/// flies `to_bag`.
void create_yij_card_view(const QvYJCardCFG& card, RunScreen& screen, bool to_bag);
