#include "tables/load_steps.h"
#include "tables/territory/bounties.h"
#include "tables/territory/cities.h"
#include "tables/territory/mines.h"
#include "tables/territory/offers.h"
#include "tables/territory/site_events.h"
#include "tables/territory/sites.h"
#include "tables/territory/titles.h"

void add_territory_tables(std::vector<LoadStep>& steps) {
    steps.insert(steps.end(), {
                                  table_step<JXMapCsv>("map links"),
                                  table_step<JXTerritoryCsv>("sites"),
                                  table_step<JXCityCsv>("cities"),
                                  table_step<JXSpringCsv>("springs"),
                                  table_step<JXEventCsv>("events of the territory"),
                                  table_step<JXDiaCsv>("gossip"),
                                  table_step<JXMineCsv>("mines"),
                                  table_step<JXInnCsv>("inns"),
                                  table_step<JXInnMakeCsv>("dishes"),
                                  table_step<JXMarketCsv>("markets"),
                                  table_step<JXRwdTaskCsv>("bounties"),
                                  table_step<JXRwdLvCsv>("bounty levels"),
                                  table_step<JXEventCoordCsv>("places of events"),
                                  table_step<JXCityUpCsv>("city levels"),
                                  {"privileges", load_prerogative_cfg},
                                  table_step<JXLandTitleCsv>("titles"),
                                  table_step<JXLandTTaskCsv>("tasks of titles"),
                                  table_step<JXBuildResCsv>("art of sites"),
                              });
}
