/*
 * Declares what adds the double-reward table to the loading steps.
 */
#pragma once

#include "tables/load_steps.h"

void add_double_reward_tables(std::vector<LoadStep>& steps);
