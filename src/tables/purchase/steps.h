#pragma once

#include "tables/load_steps.h"

void add_purchase_tables(std::vector<LoadStep>& steps);
