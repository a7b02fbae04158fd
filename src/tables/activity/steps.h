/*
 * Declares the call through which the activity tables join a caller's list of load steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_activity_tables(std::vector<LoadStep>& steps);
