/*
 * Appends the loading step for ActCsvDouble to the caller's list.
 */
#include "tables/double_reward/series.h"
#include "tables/load_steps.h"

void add_double_reward_tables(std::vector<LoadStep>& steps) {
    steps.push_back(table_step<ActCsvDouble>("double rewards"));
}
