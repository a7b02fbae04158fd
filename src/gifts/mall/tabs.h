#pragma once

#include "app/view.h"

// What the mall window shows. Each tab is made anew when it is chosen, and follows its records by itself.

Owned<BaseNode> make_gift_mall_tab(int32_t page);
Owned<BaseNode> make_month_card_tab(int32_t page);
Owned<BaseNode> make_pass_card_tab();

/// A red dot on one of a tab's page buttons, where something free waits.
void show_page_dot(Widget* button, bool lit);
