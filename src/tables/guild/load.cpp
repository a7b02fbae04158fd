#include "tables/guild/dungeons.h"
#include "tables/guild/hall.h"
#include "tables/load_steps.h"
#include "tables/load_table.h"

void add_guild_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"guild levels", load_union_level});
    steps.push_back(table_step<UnionCsvPosition>("guild positions"));
    steps.push_back(table_step<UnionCsvTask>("guild donations"));
    steps.push_back(table_step<UnionJournal>("guild log"));
    steps.push_back(table_step<CopyCsvFunc>("guild bosses"));
    steps.push_back(table_step<GLCsv>("floors of the lairs"));
    steps.push_back(table_step<UGHurtCsv>("tiers of the demon hunt"));
    steps.push_back(table_step<RankingRew>("ranks of the demon hunt"));
}
