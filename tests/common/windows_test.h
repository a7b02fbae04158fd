#pragma once

#include "common/popups/windows.h"
#include "tests/app/root_test.h"

/// The common windows over an empty screen, with a finger to touch them.
struct WindowsTest : RootTest {
    WindowsTest() {
        add_common_windows();
        open(kDesignSize);
    }

    using RootTest::tap;
    void tap_outside() { tap({20, 1900}); }
    /// The middle of the latest widget of this name. False where none is seen.
    bool tap(std::string_view name) {
        const Node* widget = find(name);
        if (widget) tap(widget->to_world({widget->size().w / 2, widget->size().h / 2}));
        return widget != nullptr;
    }
    Node* find(std::string_view name) const {
        Node* widget = root->find(name);
        return widget && widget->shown() ? widget : nullptr;
    }
};
