#pragma once

#include "app/view.h"
#include "base/owner.h"
#include "common/kit/view_slot.h"

/// For windows of which there is one at a time: `open_one<PyramidView>()`.
template <class View, class... Args>
View* open_one(Args&&... args) {
    ViewSlot<View>& slot = session().get<ViewSlot<View>>();
    slot.close();  // before the new one asks the server, or holds anything
    return slot.open(Layer::Main, make_node<View>(std::forward<Args>(args)...));
}

template <class View>
void close_one() {
    session().get<ViewSlot<View>>().close();
}
