#pragma once

#include <gtest/gtest.h>

#include "app/root_node.h"
#include "engine/node_tree.h"
#include "tests/content.h"
#include "tests/tables/table_files.h"

/// The root node in a frame of any shape, without a window; fingers touch it in frame pixels.
struct ViewTest : TableFiles {
    NodeTree tree;
    TouchDispatcher touch{tree.root()};
    DORoruSCN* root = nullptr;

    ViewTest() {
        use_game_content();
        write("layouts/plain.json", R"({"widgets": [{"kind": "popup", "title": "背包"}]})");
        write("layouts/small.json", R"({"size": [600, 400], "touch": true, "widgets": []})");
        open(kDesignSize);
    }
    void open(Size frame) {
        tree.root().remove_children();
        root = &tree.root().add(make_node<DORoruSCN>(frame));
    }
    void tap(Vec2 point) {
        touch.down(0, point);
        touch.up(0, point);
        NodeTree::end_frame();
    }
    void tick(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) tree.tick(1.0 / 60);
    }
};
