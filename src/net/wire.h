#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "net/packet.h"

/// What a wire has to tell.
struct WireNews {
    enum Kind {
        Connected,
        Received,  // with the packet
        Unsent,    // a packet that never left, since the wire was dead before its turn came
        Lost,      // never connected, or not any more
    };
    Kind kind = Lost;
    Packet packet;
    std::string text;  // why it was lost
};

/// One line to a server, from dialling to hanging up. In the game it is a socket with a thread behind it, in tests a
/// line to a stand-in server inside the program. All calls come from the main thread and none of them waits.
class Wire {
public:
    virtual ~Wire() = default;  // hangs up
    virtual void send(Packet packet) = 0;
    /// What happened since the last call, in order.
    virtual std::vector<WireNews> take_news() = 0;
};

using Dialer = std::function<std::unique_ptr<Wire>(const std::string& host, int port)>;
