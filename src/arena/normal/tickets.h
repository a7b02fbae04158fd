#pragma once

#include "common/kit/kit_parts.h"

/// The kit's "counter" for the arena's tickets: it follows the bag, and its plus sells more.
struct TicketCounter {
    Widget* whole;
    Label* count;
    Button* more;
    void bind(Binder& b) { b.self(whole)("txt_count", count)("btn_more", more); }
    void serve();
};

bool has_try();  // a free one, or a ticket
/// If none is left, the player is told so by this text.
bool has_try_or_says(int32_t text);
