#pragma once

#include <cstdint>

/// The tabs of the mall window. The packs have no button in it.
enum MallTab : int32_t { Sub_View_LB = 1, Sub_View_YK = 2, Sub_View_TXZ = 3 };

/// Packs, month cards and the pass in one window, on a tab and one of its pages. It shows the same records as the gift
/// shop and the welfare window, which are the player's ways to them.
void createMallUI(MallTab tab = Sub_View_YK, int32_t page = 1);
void removeMallUI();

/// What the advanced pass of a season brings a player of this level, and its price.
void addPassRewView(int32_t card_lv, int32_t point_lv);
void closePassRewView();
