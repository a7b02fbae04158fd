/*
 * Appends one load step, "packs", which runs load_gift_daily_red, to the caller's list.
 */
#include "tables/gifts/steps.h"

#include "tables/gifts/daily_gift.h"

void add_gifts_tables(std::vector<LoadStep>& steps) { steps.push_back({"packs", load_gift_daily_red}); }
