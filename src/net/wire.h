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
        Lost,      // never connected, or not any more: the last that it tells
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
    /// What was given to it and never left, in order. It sends nothing more after this.
    virtual std::vector<Packet> take_unsent() = 0;
};

using Dialer = std::function<std::unique_ptr<Wire>(const std::string& host, int port)>;
