#pragma once

#include "engine/node.h"

// The institute's pages
Owned<Node> make_castle_page();
Owned<Node> make_building_page();
Owned<Node> make_rune_page();

// The training ground's
Owned<Node> make_leader_page();
Owned<Node> make_archer_page();
Owned<Node> make_army_page();

void add_castle_reds();
