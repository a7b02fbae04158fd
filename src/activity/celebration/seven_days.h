#pragma once

#include "protocol/records.h"

class Node;

// A gift for each of a player's first seven days. The record is the left menus': `menu_news().seven_days`.

inline constexpr int32_t kSevenDayGifts = 50402;  // their system for new players; the window's own is SID_ACT_7DAY

RewardState getSevenDaySignInState(int32_t day);  // from 1
int32_t first_seven_day_in(RewardState state);    // 0: none is
bool check7DGiftIsOpen();                         // some gift hasn't been taken yet

void hear_seven_days(Node& world);
void createSevenDaySignInView();
