#pragma once

#include <gtest/gtest.h>

#include "app/root_node.h"
#include "base/clock.h"
#include "engine/node_tree.h"
#include "tests/content.h"
#include "tests/tables/table_files.h"

/// The root node in a frame of any shape, without a window; fingers touch it in frame pixels. Time passes only when
/// told.
struct RootTest : TableFiles {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    DORoruSCN* root = nullptr;

    RootTest() { use_game_content(); }
    ~RootTest() override { tree.root().remove_children(); }

    void open(Size frame) {
        tree.root().remove_children();
        root = &tree.root().add(make_node<DORoruSCN>(frame));
    }
    /// Long after the one before.
    void tap(Vec2 point) {
        game_clock().step(0.3);
        touch.down(0, point);
        touch.up(0, point);
        NodeTree::end_frame();
    }
    void tick(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) {
            tree.tick(1.0 / 60);
            NodeTree::end_frame();
        }
    }
};
