#pragma once

#include <cstdint>

// The covenant hall: heroes who belong together grow stronger together.

void createFetterUI();                 // all bonds, and how far each has come
void createFetterShow(int32_t bond);   // its members, its levels, and the price of the next
void createFetterStory(int32_t bond);  // what ties them
