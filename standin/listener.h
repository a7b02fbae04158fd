#pragma once

#include <memory>

#include "standin/server.h"

/// Opens the stand-in servers to clients outside the program, over real sockets on this machine.
class Listener {
public:
    enum class Lines { Plain, Encrypted };

    /// Port 0 takes any free one.
    explicit Listener(StandIn& servers, int port = 0, Lines lines = Lines::Plain);
    ~Listener();

    int port() const;
    /// What a client must trust to believe an encrypted server: it writes its own certificate.
    const std::string& certificate() const;

    /// Takes what came and answers what is due. Never waits.
    void poll();

private:
    struct Inside;
    std::unique_ptr<Inside> inside_;
};
