/*
 * Declares the function that adds the tower-defence load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_tower_defence_tables(std::vector<LoadStep>& steps);
