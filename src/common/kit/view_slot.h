#pragma once

#include <utility>

#include "app/root_node.h"

/// Holds at most one open view of a kind: opening another one closes it first. A view that went by itself leaves the
/// slot empty, so nobody has to tell it.
template <class T>
class ViewSlot {
public:
    T* get() const { return view_.get(); }

    T* open(Layer layer, Owned<T> view, const ShowOptions& options = {}) {
        close();
        T* shown = show_view(layer, std::move(view), options);
        view_ = shown;
        return shown;
    }
    void close() {
        if (T* open = std::exchange(view_, {}).get()) open->remove();
    }

private:
    Weak<T> view_;
};
