#pragma once

#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"

/// The kit's "counter" for an event's coins. It follows the bag by itself, and a touch on its icon tells what they are.
struct CoinCounter {
    Image* icon;
    Label* count;
    void bind(Binder& b) { b("icon_count", icon)("txt_count", count); }
    void show(int32_t item) const;  // hidden for one that no table knows
};
