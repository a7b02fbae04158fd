#pragma once

#include "tables/load_steps.h"

void add_guild_tables(std::vector<LoadStep>& steps);
