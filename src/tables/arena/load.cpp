/*
 * Appends the load steps of three arena reward tables, each a label with its loader.
 */
#include "tables/arena/rewards.h"
#include "tables/load_steps.h"

void add_arena_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"arena ranks", load_table<ArenaCsv>});
    steps.push_back({"score arena", load_table<ArenaPointCsv>});
    steps.push_back({"champion ranks", load_table<CpCsvRwdRank>});
}
