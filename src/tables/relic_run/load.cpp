/*
 * Appends the relic run's two load steps, the cards and then the list of maps.
 */
#include "tables/load_steps.h"
#include "tables/relic_run/cards.h"
#include "tables/relic_run/maps.h"

void add_relic_run_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"relic cards", load_yiji_card_cfg});
    // Clearing comes with the step because load_all_yiji_csv returns early while rooms are loaded;
    // without it, a reload would leave the old rooms, caves and options in use.
    steps.push_back({"relic maps", [] { clear_all_yiji_csv(), load_yiji_map_config(); }});
}
