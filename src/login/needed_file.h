#pragma once

#include <functional>
#include <string>

#include "device/http.h"
#include "engine/node.h"

/// A small file of the web service that the way into the game can't do without. A failed try is repeated once in
/// silence; after that a box tells the player, and its button begins anew.
class NeededFile : public Node {
public:
    struct Wish {
        std::string url;
        std::string failure;                                   // what the box says
        std::function<bool(const std::string& content)> take;  // false: this isn't what was asked for
        std::function<void()> on_try = [] {};                  // a request goes out
        std::function<void()> on_failure = [] {};
    };
    explicit NeededFile(Wish wish) : wish_(std::move(wish)) {}

    void fetch();
    /// Boxes wait while something covers the screen.
    void hold_boxes() { holds_boxes_ = true; }
    void release_boxes();

private:
    void read(const HttpReply& reply);
    void ask_player();
    void begin_anew();

    Wish wish_;
    int tries_ = 0;
    bool holds_boxes_ = false, box_waits_ = false;
};
