#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/subscription.h"

struct HttpRequest {
    std::string url;
    bool post = false;
    std::string body;
    std::vector<std::string> headers;  // "Name: value"
    double seconds = 30;               // until it counts as failed
};

struct HttpReply {
    int status = 0;  // 0: no answer at all
    std::string body;
    bool ok() const { return status >= 200 && status <= 206; }
};

/// Sends a request beside the main thread. The callback runs once, on the main thread, unless its subscription has
/// ended before. Only https is spoken, and plain http to this machine.
Subscription send_http(HttpRequest request, std::function<void(const HttpReply&)> callback);

/// Sends a report that nobody waits for. Those of the client's last moment get half a second to arrive.
void send_and_forget(HttpRequest request);

/// How many requests still wait for their answer. Whoever steps the clock by hand lets it stand still until there is
/// none, since the network doesn't know that clock.
int http_requests_under_way();

/// Whether an address is one that this client talks to.
bool is_safe_address(const std::string& url);
