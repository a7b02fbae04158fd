#pragma once

#include <utility>

#include "app/view.h"
#include "base/owner.h"

/// Holds at most one open view of a kind: opening another one closes it first. A view that went by itself leaves the
/// slot empty, so nobody has to tell it.
template <class T>
class ViewSlot {
public:
    T* get() const { return view_.get(); }

    /// `make` gives the new view: the old one is gone before that asks the server, or holds anything.
    ///
    ///     slot.open(Layer::Tip, [&] { return make_node<UnlockTip>(price); });
    template <class Make>
    T* open(Layer layer, Make make, const ShowOptions& options = {}) {
        close();
        T* shown = show_view(layer, make(), options);
        view_ = shown;
        return shown;
    }
    void close() {
        if (T* open = std::exchange(view_, {}).get()) open->remove();
    }

private:
    Weak<T> view_;
};

/// For windows of which there is one at a time: `open_one<PyramidView>()`.
template <class View, class... Args>
View* open_one(Args&&... args) {
    return session().get<ViewSlot<View>>().open(Layer::Main,
                                                [&] { return make_node<View>(std::forward<Args>(args)...); });
}

template <class View>
void close_one() {
    session().get<ViewSlot<View>>().close();
}
