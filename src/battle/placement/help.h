#pragma once

#include <cstdint>

#include "engine/canvas.h"

class Node;

// For developers who look at boxes.

void draw_pk_help_bound(Canvas& canvas, const Rect& hit_box);
void add_pk_help_id(Node& handle, int64_t unit);  // its id, over the place where a finger takes it
void add_pk_help_bkg(Node& handle);               // and that place itself
