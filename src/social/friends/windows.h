#pragma once

#include <cstdint>

void show_friends_main();          // the friends with their points
void showManagerLayer();           // finding, answering, deleting, the black list
void show_report(int64_t player);  // tells the game's keepers about somebody
