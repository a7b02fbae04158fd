#pragma once

#include "protocol/shop.h"
#include "relic_run/run_screen.h"

// The merchant shows his goods to whoever looks in, and sells them to whoever has chosen his room.

void create_yj_evn_shop(RunScreen& screen, RoomAt at);  // asks what he has
void create_yij_delay_evn_shop(RunScreen& screen, RoomAt at, std::vector<QvShopGoods> goods);
