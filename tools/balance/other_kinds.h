#pragma once

#include "tools/balance/series.h"

// The battles outside the campaign. Each prints its table.

void show_trials(const Plan& plan);
void show_sky(const Plan& plan);
void show_rounds(const Plan& plan);
void show_towers(const Plan& plan);
void show_dragons(const Plan& plan);
