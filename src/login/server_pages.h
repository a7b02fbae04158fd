#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/subscription.h"
#include "login/server_state.h"

/// The web service's list of all servers comes page by page.
struct ServerPage {
    enum Result { Arrived, Refused, Empty } result = Refused;
    std::string retMsg;  // why it was refused, where the service says so
    int pages = 0;       // in all
    std::vector<ServerItem> servers;
};

Subscription ask_for_servers(int page, std::function<void(const ServerPage&)> callback);
