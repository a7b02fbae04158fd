#include "tables/activity/boost.h"
#include "tables/activity/celebration.h"
#include "tables/activity/exchange.h"
#include "tables/activity/maze.h"
#include "tables/activity/treasure.h"
#include "tables/activity/welfare.h"
#include "tables/load_steps.h"
#include "tables/load_table.h"

void add_activity_tables(std::vector<LoadStep>& steps) {
    steps.push_back(step_of_tables<ActCsvFirstRecharge, ActCsvSignIn, ActCsvSevenDayGift, SevenDayText>("welfare"));
    steps.push_back(
        step_of_tables<ActCsvSthOfferReward, ActCsvPyramid, ActCsvNoviceGift, ActCsvHeroHelp>("celebration"));
    steps.push_back(step_of_tables<ActCsvChallengeTask, ActCsvHeroTrial, ActCsvHeroTrialReward>("hero trial"));
    steps.push_back(step_of_tables<ActCsvTreasure, ActCsvTreasureGift>("treasure hunt"));
    steps.push_back(step_of_tables<ActCsvExchange, CsvExchCFG, ActCsvExItemPool>("exchanges"));
    steps.push_back(step_of_tables<ActCsvMazeTask, ActCsvMazeBox>("desert maze"));
    steps.push_back(table_step<QvChzLiCFG>("boost gifts"));
}
