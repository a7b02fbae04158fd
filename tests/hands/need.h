#pragma once

#include "tests/hands/hands.h"

namespace hands {

/// Fails the test, or ends the tour's visit, at once.
[[noreturn]] void lack(std::string_view path);

/// What must be there for the rest to make sense.
template <class T = Node>
T& need(std::string_view path) {
    T* node = find_as<T>(path);
    if (!node) lack(path);
    return *node;
}

}  // namespace hands
