#pragma once

#include "app/screen.h"
#include "app/view.h"

/// A bar takes another size, and its layout with it: what that ties to its edges follows.
inline void resize_bar(BaseView& bar, Size size) {
    bar.layout().set_size(size);
    bar.layout().set_position({size.w / 2, size.h / 2});
    bar.set_size(size);
}

/// From one edge of the screen to the other, whatever its shape.
inline void reach_across(BaseView& bar) { resize_bar(bar, {screen().whole().w, bar.size().h}); }
