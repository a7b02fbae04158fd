#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "base/random.h"
#include "net/message.h"
#include "net/wire.h"

/// Stands between the client and the stand-in, and says what is well-formed and absurd. It learns what a screen listens
/// to from what passes by, so a new feature meets it without a line here.
class WrongServer {
public:
    WrongServer();

    /// The line, with this server on it. It is honest until `pester` is called.
    std::unique_ptr<Wire> tap(std::unique_ptr<Wire> line);

    /// Opens a screen and talks nonsense to it, while the player touches it here and there. Then he leaves, and opens
    /// it once more with wrong replies from the start. The answer says what keeps him from leaving; "" for nothing.
    std::string pester(uint64_t seed, const std::function<void()>& open_screen);

    /// From now on no answer arrives, though the line holds.
    void deafen(bool deaf) { deaf_ = deaf; }

private:
    class Line;

    void pass_on(Packet packet, std::vector<WireNews>& news);
    void say_unasked();
    void touch_something();
    std::string leave();

    Random dice_{0};
    MessageCatalogue catalogue_;
    std::map<int, Packet> at_login_, on_screen_;  // the last true message of each kind
    std::vector<Packet> unasked_;
    bool screen_open_ = false, lying_ = false, deaf_ = false;
};
