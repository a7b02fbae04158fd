#include "shop/shops.h"

#include "common/hub/game_world.h"
#include "shop/shop_model.h"

void add_shops() { hear_in_world(hear_shops); }
