/*
 * Declares the function that appends the robots' load step.
 */
#pragma once

#include "tables/load_steps.h"

void add_robot_tables(std::vector<LoadStep>& steps);
