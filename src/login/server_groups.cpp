#include "login/server_groups.h"

#include <algorithm>

#include "base/game_text.h"

namespace {

constexpr int32_t kServersOfZone = 10;

ServerGroup make_zone(int32_t number) {
    const int32_t last = (number - 1) * kServersOfZone;  // players count them from the second ten on
    const std::string title =
        last > 0 ? format_game_text(1021, "%d-%d区", {last - kServersOfZone + 1, last}) : "其他服务器";
    return {ServerGroup::Zone, number, title, {}};
}

void add_once(std::vector<int32_t>& servers, int32_t id) {
    if (std::ranges::find(servers, id) == servers.end()) servers.push_back(id);
}

}  // namespace

ServerGroups::ServerGroups()
    : mine_{ServerGroup::Mine, 0, get_game_text(1022, "我的服务器"), {}},
      recommended_{ServerGroup::Recommended, 0, get_game_text(1023, "推荐服务器"), {}} {}

void ServerGroups::dispatch_to_group(const std::vector<ServerItem>& page) {
    for (const ServerItem& server : page) {
        if (server.wholestat == SERVER_HIDDEN) continue;
        const int32_t id = server.wholeid, number = (id + kServersOfZone - 1) / kServersOfZone;
        servers_[id] = server;
        add_once(zones_.try_emplace(number, make_zone(number)).first->second.servers, id);
        if (server.mSvrHot > 0) add_once(recommended_.servers, id);
    }
}

std::vector<const ServerGroup*> ServerGroups::all() const {
    std::vector<const ServerGroup*> groups{&mine_, &recommended_};
    for (const auto& [number, zone] : zones_) groups.push_back(&zone);
    return groups;
}

const ServerGroup* ServerGroups::first_with_servers() const {
    for (const ServerGroup* group : all()) {
        if (!group->servers.empty()) return group;
    }
    return nullptr;
}

const ServerItem* ServerGroups::find(int32_t server) const {
    const auto found = servers_.find(server);
    return found == servers_.end() ? nullptr : &found->second;
}
