#pragma once

#include <string>

#include "engine/node.h"

// The temple's four places, and the pop-ups that several files open.

Owned<Node> make_crystal_page();
Owned<Node> create_shenx_view();
Owned<Node> make_magic_page();
Owned<Node> make_star_page();

/// For a slot of the crystal, by its position: whichever of them it needs.
void open_unlock_slot();
void open_slot(int32_t position);

void open_constellation(int32_t kind);
void open_star(int32_t star);
void open_star_summary(int32_t kind);
std::string look_of_star(int32_t star);  // its animation
