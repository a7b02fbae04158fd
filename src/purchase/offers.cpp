#include "purchase/offers.h"

#include <algorithm>
#include <utility>

#include "base/owner.h"
#include "base/times.h"
#include "common/hub/game_world.h"
#include "engine/node.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"

namespace {

struct Shop : Seller {
    int64_t ended = 0;  // what it had told
    int64_t asked = 0;  // so many seconds after that
};
std::vector<Shop>& shops() { return session().get<std::vector<Shop>>(); }

/// Who has a window open soon sees the next offer. All others have asked in the new day's first minute, and ask again
/// only where that was too early: each client in another second.
int64_t get_patience() {
    constexpr int64_t kWhoLooks = 5, kMinute = 60;
    return windows_over_hall().empty() ? kMinute + get_role_id() % kMinute : kWhoLooks;
}

}  // namespace

void tell_offers(Seller seller) { shops().push_back({std::move(seller)}); }

int64_t end_of_offer(int64_t seconds, int64_t before) { return seconds > 0 ? get_local_time() + seconds : before; }

int64_t end_to_watch(const std::vector<int64_t>& ends) {
    int64_t past = 0, next = 0;
    for (const int64_t end : ends) {
        if (end <= get_local_time()) {
            past = std::max(past, end);
        } else if (next == 0 || end < next) {
            next = end;
        }
    }
    return past != 0 ? past : next;
}

std::string offer_now(int32_t product) {
    for (const Shop& shop : shops()) {
        if (auto offer = shop.offer(product)) return *offer;
    }
    return "always";
}

void renew_offer(int32_t product) {
    for (const Shop& shop : shops()) {
        if (shop.offer(product)) return shop.ask();
    }
}

void renew_ended_offers(Node& world) {
    world.every(1, [](double) {
        if (!get_packet_mgr().failed().empty()) return;  // the line is broken, and everything is asked for behind it
        const int64_t patience = get_patience();
        for (Shop& shop : shops()) {
            const int64_t end = shop.end ? shop.end() : 0, late = get_local_time() - end;
            if (std::exchange(shop.ended, end) != end) shop.asked = 0;
            if (end == 0 || late < std::max(patience, 2 * shop.asked)) continue;  // more and more seldom
            shop.asked = late;
            shop.ask();
        }
    });
}
