/*
 * Declares the function that appends the relic run's load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_relic_run_tables(std::vector<LoadStep>& steps);
