#pragma once

#include "base/cells.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/layout.h"

/// The pieces of the kit that code fills. A layout's struct holds and binds them like widgets:
///
///     PriceButton one;                        // {"kind": "price_button", "name": "btn_one", "text": "召唤"}
///     b("btn_one", one);
///     ui_.one.show({ITM_MY_GEMS, 300});
///     ui_.one.button->on_click([this] { … });

/// What something costs. The price is red while the player hasn't got that much, also when that changes while it is
/// seen; a price of 0 says "免费".
struct PriceButton {
    Button* button;
    Image* icon;
    Label* price;
    void bind(Binder& b) { b("", button)("icon_price", icon)("txt_price", price); }
    void show(const ItemCount& cost);
};

/// What the player has of what is needed, "3/10": red while it isn't enough.
struct HaveNeed {
    Image* icon;
    Label *have, *need;
    void bind(Binder& b) { b("icon_need", icon)("txt_have", have)("txt_need", need); }
    void show(const ItemCount& needed);                   // of a thing: what lies in the bag, from now on
    void show(int64_t have_count, int64_t needed_count);  // of anything else
};

/// A number in the theme's "number" or "price": red while it isn't enough, on a button with a light edge. On a grey
/// button it stays plain, so make the button grey first.
void show_enough(Label& number, bool enough);
