#pragma once

#include "net/wire.h"

struct SocketTrust {
    /// Certificates (PEM) that are trusted beside the system's own: a test's.
    std::string extra_certificates;
    /// Whether lines to this machine go without encryption: those to the servers that ./run starts.
    bool plain_to_loopback = true;
};

/// Dials real servers: TLS that checks the server's certificate and name, beside the main thread. Plain lines exist
/// only to this machine itself.
Dialer socket_dialer(SocketTrust trust = {});

bool is_loopback(const std::string& host);
