#include "tables/events/draws.h"
#include "tables/events/entries.h"
#include "tables/events/offers.h"
#include "tables/events/patrol.h"
#include "tables/load_steps.h"
#include "tables/load_table.h"

void add_events_tables(std::vector<LoadStep>& steps) {
    steps.push_back(step_of_tables<ActCsvXunShi, ActCsvXunShiGift, ActCsvXunShiReward, ActCsvXunShiTH>("patrol"));
    steps.push_back(step_of_tables<ActCsvGoddessReward, ActCsvGoddessGift, ActCsvGoddessTask>("goddess"));
    steps.push_back(step_of_tables<ActCsvWeekCard, ActCsvGoodGift, ActCsvChaosGift>("offers of events"));
    steps.push_back(step_of_tables<ActCsvTurntable, ActCsvTurntableReward, ActCsvTurntableGift>("turntables"));
    steps.push_back(step_of_tables<ActCsvTarot, ActCsvTarotTask, ActCsvTarotGift>("tarot"));
    steps.push_back(step_of_tables<CaiPlanTag, CaiPlanBox, QvCaiPlanCFG>("star plan"));
    steps.push_back(step_of_tables<SpendTier, SpendWords, FestivalGoods, FragmentTrade>("festival"));
}
