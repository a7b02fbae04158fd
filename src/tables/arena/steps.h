/*
 * Declares the call that appends the arena tables' load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_arena_tables(std::vector<LoadStep>& steps);
