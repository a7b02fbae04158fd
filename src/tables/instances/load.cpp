#include "tables/instances/daily.h"
#include "tables/instances/dragon.h"
#include "tables/instances/sky.h"
#include "tables/load_steps.h"
#include "tables/load_table.h"

void add_instances_tables(std::vector<LoadStep>& steps) {
    steps.push_back(table_step<CopyCsvSkyDR>("towers' daily rewards"));
    steps.push_back(table_step<CopyCsvSky>("towers' floors"));
    steps.push_back(table_step<CpyCsvSkyResEntry>("looks of towers"));
    steps.push_back(table_step<CpyCsvSkyResLv>("looks of floors"));
    steps.push_back(table_step<DailyCsvChallenge>("challenges' floors"));
    steps.push_back(table_step<DailyChalEntryCsv>("challenges"));
    steps.push_back(table_step<DragonEntryCsv>("dragons"));
    steps.push_back(table_step<DragonRankCsv>("dragons' ranks"));
    steps.push_back(table_step<DailyCsvTrial>("trials"));
}
