#pragma once

#include <gtest/gtest.h>

#include "app/root_node.h"
#include "common/windows.h"
#include "engine/node_tree.h"
#include "tests/content.h"
#include "tests/tables/table_files.h"

/// The common windows over an empty screen, with a finger to touch them. Time passes only when told.
struct WindowsTest : TableFiles {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    DORoruSCN* root = nullptr;

    WindowsTest() {
        use_game_content();
        add_common_windows();
        root = &tree.root().add(make_node<DORoruSCN>(Size{1080, 1920}));
    }
    ~WindowsTest() override { tree.root().remove_children(); }

    void tap(Vec2 point) {
        touch.down(0, point);
        touch.up(0, point);
        NodeTree::end_frame();
    }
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
    void tick(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            tree.tick(1.0 / 60);
            NodeTree::end_frame();
        }
    }
};
