#pragma once

#include <cstdint>

/// The hub of all activities, on this category where that is offered. 0: the limited-time one.
void createActivityUI(int32_t category = 0);
void closeActivityUI();

/// The seven-day gifts and the celebration as a list for new players. No button leads to it.
void createXShouMainView();
