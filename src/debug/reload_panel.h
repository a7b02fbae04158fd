#pragma once

#include <vector>

#include "tables/load_steps.h"

/// Runs one step a frame behind a cover. One that fails is logged and named at the end; the others go on.
void reload_by_steps(std::vector<LoadStep> steps);
