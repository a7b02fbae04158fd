#pragma once

#include "app/screen.h"
#include "app/view.h"

/// A bar from one edge of the screen to the other, whatever its shape. What its layout ties to the edges follows.
inline void reach_across(BaseView& bar) {
    const Size size{screen().whole().w, bar.layout().size().h};
    bar.layout().set_size(size);
    bar.layout().set_position({size.w / 2, size.h / 2});
    bar.set_size(size);
}
