#include "purchase/paid_products.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "app/on_message.h"
#include "base/clock.h"
#include "base/owner.h"
#include "base/times.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "net/packet_mgr.h"
#include "protocol/mall.h"
#include "tables/purchase/chart.h"

namespace {

constexpr int64_t kLongestDelivery = 600;  // seconds
constexpr int64_t kLongestNews = 30;       // until the windows know of a delivery: a late question is asked three times
constexpr int64_t kLongestSilence = 120;   // of the SDK, while the player is back in the game

std::string paid_key(int32_t product) { return "PaidAt" + std::to_string(product); }

/// A bundle is paid for as what lies in it.
std::vector<int32_t> products_in(int32_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    std::vector<int32_t> all = row ? row->mGiftList : std::vector<int32_t>{};
    all.push_back(product);
    return all;
}

int64_t since_paid(int32_t part) { return std::abs(get_local_time() - LCGetUserCfgInt(paid_key(part))); }

/// What was given to the SDK and isn't delivered. When a payment fails, the SDK doesn't say which: that is clear only
/// when as many have failed as are open.
struct AtSdk {
    std::vector<int32_t> open;
    size_t failed = 0;
};
AtSdk& at_sdk() { return app().get<AtSdk>(); }

void free_failed() {
    if (at_sdk().failed < at_sdk().open.size()) return;
    for (const int32_t product : std::exchange(at_sdk(), {}).open) forget_paid(product);
}

void keep_time(int32_t product, int64_t time) {
    for (const int32_t part : products_in(product)) LCSetUserCfgInt(paid_key(part), time);
}

/// Many features ask the server what a delivery has changed, in the same moment, and offer the product until they have
/// its answer.
struct Deliveries {
    struct Fresh {
        int32_t product;
        double since, until;  // when its features asked
    };
    std::vector<Fresh> fresh;
};

Deliveries::Fresh await_news(int32_t product, double until) {
    keep_time(product, get_local_time() - kLongestDelivery + kLongestNews);
    return {product, game_clock().steady(), until};
}

void take_delivery(int32_t product) {
    if (std::erase(at_sdk().open, product) > 0) free_failed();
    if (!is_paid(product)) return;
    // The player can have as many as he likes, and their window counts this one itself.
    if (is_product_of_kind(product, PRODUCT_DIAMONDS)) return keep_time(product, 0);
    constexpr double kAtOnce = 0.5;  // whatever he opens later asks for other things
    session().get<Deliveries>().fresh.push_back(await_news(product, game_clock().steady() + kAtOnce));
}

bool is_known_everywhere(const Deliveries::Fresh& delivery) {
    if (!is_paid(delivery.product)) return true;  // the news took too long, and he may pay for another by now
    const bool known = !get_packet_mgr().awaits_answer(delivery.since, delivery.until);
    if (known) keep_time(delivery.product, 0);
    return known;
}

void look_for_news() {
    auto& fresh = session().get<Deliveries>().fresh;
    if (get_packet_mgr().failed().empty()) {
        std::erase_if(fresh, is_known_everywhere);
    } else {  // the line is broken, and the questions go out again when it is back, one after the other
        constexpr double kAnyTime = std::numeric_limits<double>::infinity();
        for (Deliveries::Fresh& delivery : fresh) delivery = await_news(delivery.product, kAnyTime);
    }
}

}  // namespace

bool is_paid(int32_t product) {
    return std::ranges::any_of(products_in(product), [](int32_t part) { return since_paid(part) < kLongestDelivery; });
}

void keep_paid(int32_t product) { keep_time(product, get_local_time()); }

void keep_paid_through_sdk(int32_t product) {
    auto& [open, failed] = at_sdk();
    const size_t silent = std::erase_if(open, [](int32_t other) { return since_paid(other) > kLongestSilence; });
    failed -= std::min(failed, silent);
    open.push_back(product);
    keep_paid(product);
}

void forget_paid(int32_t product) {
    std::erase(at_sdk().open, product);
    if (is_paid(product)) keep_time(product, 0);
}

void hear_deliveries(Node& world) {
    on_message(world, [](const JexMsgMallBuyMsgAck& bought) { take_delivery(static_cast<int32_t>(bought.mGiftId)); });
    world.every(0.1, [](double) { look_for_news(); });
    world.listen(EVN_SDK, [](const SdkEvent& event) {
        if (event.news != SdkNews::PayEnd || event.ok()) return;
        ++at_sdk().failed;
        free_failed();
    });
}
