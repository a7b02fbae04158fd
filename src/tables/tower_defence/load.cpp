/*
 * Appends the four tower-defence load steps to the caller's list, each a label with its loading
 * function; no table is read here.
 */
#include "tables/load_steps.h"
#include "tables/tower_defence/chapters.h"
#include "tables/tower_defence/units.h"

void add_tower_defence_tables(std::vector<LoadStep>& steps) {
    steps.push_back({"tower defence chapters", load_td_chapters});
    steps.push_back({"tower defence upgrades", load_td_up_cost});
    steps.push_back({"tower defence pools", load_td_crdpol_cfg});
    steps.push_back({"tower defence constants", load_td_config});
}
