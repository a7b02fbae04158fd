#pragma once

#include "tables/load_steps.h"

void add_instances_tables(std::vector<LoadStep>& steps);
