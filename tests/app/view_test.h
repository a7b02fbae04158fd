#pragma once

#include "tests/app/root_test.h"

/// An empty screen, and two small layouts for views to load.
struct ViewTest : RootTest {
    ViewTest() {
        write("layouts/plain.json", R"({"widgets": [{"kind": "popup", "title": "背包"}]})");
        write("layouts/small.json", R"({"size": [600, 400], "touch": true, "widgets": []})");
        open(kDesignSize);
    }
};
