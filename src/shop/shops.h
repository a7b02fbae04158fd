#pragma once

#include <cstdint>

/// The shops in which the game's currencies are spent. The hub opens them by SID_SHOP and the ids of its pages.
void add_shop();

/// The window on the tab of this PTAG_…, whether or not its strip shows that one; 0 is the general shop.
void createShopUI(int32_t page = 0);
void removeShopUI();

/// Another form of the question before the open window's shop gets new goods.
void createRefreshTip();
void removeRefreshTip();
