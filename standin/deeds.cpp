#include "standin/deeds.h"

#include "standin/server.h"

namespace {

struct DeedListeners {
    std::vector<std::function<void(const Done&)>> all;
};

}  // namespace

void did(StandIn& servers, Deed deed, int64_t times, int64_t what) {
    if (times <= 0) return;
    for (const auto& listener : servers.part<DeedListeners>().all) listener({deed, times, what});
}

void on_deed(StandIn& servers, std::function<void(const Done&)> listener) {
    servers.part<DeedListeners>().all.push_back(std::move(listener));
}
