#pragma once

#include "tables/load_steps.h"

void add_event_tables(std::vector<LoadStep>& steps);
