#include "ranking/ranking.h"

void add_ranking() {}
