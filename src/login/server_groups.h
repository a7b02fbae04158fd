#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "login/server_state.h"

/// The list of servers in groups: the player's own, the recommended ones, then all in tens, the newest first.
struct ServerGroup {
    enum Kind { Mine, Recommended, Zone } kind = Zone;
    int32_t mGrpId = 0;  // of a zone: which ten
    std::string mTitle;
    std::vector<int32_t> servers;  // by id
};

class ServerGroups {
public:
    ServerGroups();

    /// Takes one page of the service's list. Servers that aren't for the public are left out.
    void dispatch_to_group(const std::vector<ServerItem>& page);

    std::vector<const ServerGroup*> all() const;    // as they are shown
    const ServerGroup* first_with_servers() const;  // to begin with; none where there is no server at all
    const ServerItem* find(int32_t server) const;   // none before its page has come
    void set_mine(std::vector<int32_t> servers) { mine_.servers = std::move(servers); }

private:
    ServerGroup mine_, recommended_;
    std::map<int32_t, ServerGroup, std::greater<>> zones_;
    std::map<int32_t, ServerItem> servers_;
};
