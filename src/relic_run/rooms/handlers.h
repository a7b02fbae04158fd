#pragma once

#include "protocol/shop.h"
#include "relic_run/run_screen.h"

// Which dialog a room opens, and when.

/// The player has touched a room; one that he can't enter stays shut. A prize that waits comes first, and a fallen
/// castle before a battle.
void touch_room(RunScreen& screen, RoomAt at);
void apply_field_handler(RunScreen& screen, RoomAt at);  // its own dialog, or the request that leads to it
void run_field_msg_748(RunScreen& screen, RoomAt at);    // the server has confirmed that it is chosen
/// What it waited for has come.
void delay_run_field_handler(RunScreen& screen, RoomAt at, RoomWait wait, std::vector<QvShopGoods> goods);
