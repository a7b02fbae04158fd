/*
 * Declares the function that adds the gift tables' load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_gifts_tables(std::vector<LoadStep>& steps);
