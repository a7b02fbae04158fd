#pragma once

#include <functional>
#include <string>

#include "device/http.h"
#include "engine/node.h"

/// A small file of the web service that the way into the game can't do without. A failed try is repeated once in
/// silence, at the address that came with the build: an update may have named a wrong one, and nothing but the next
/// update could mend that. After it a box tells the player, and its button begins anew.
class NeededFile : public Node {
public:
    struct Wish {
        std::string url, url_of_build;
        std::string failure;                                   // what the box says
        std::function<bool(const std::string& content)> take;  // false: this isn't what was asked for
        std::function<void()> on_try = [] {};                  // a request goes out
        std::function<void()> on_failure = [] {};
    };
    explicit NeededFile(Wish wish) : wish_(std::move(wish)) {}

    void fetch();
    /// While something covers the screen, a failure waits: neither the second try nor the box comes.
    void hold_failure() { holds_failure_ = true; }
    void release_failure();

private:
    void read(const HttpReply& reply);
    void after_failure();
    void begin_anew();

    Wish wish_;
    int tries_ = 0;
    bool holds_failure_ = false, failure_waits_ = false;
};
