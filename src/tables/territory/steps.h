/*
 * Declares the function that adds the territory tables' load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_territory_tables(std::vector<LoadStep>& steps);
