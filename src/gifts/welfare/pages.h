#pragma once

#include "engine/node.h"
#include "gifts/welfare/welfare.h"

// The pages of the welfare window. Each fills the screen, and follows its record by itself.

Owned<Node> make_sign_in_page();
Owned<Node> make_level_gift_page();
Owned<Node> create_view_month_card(CardSale sale);
Owned<Node> make_privilege_page();
