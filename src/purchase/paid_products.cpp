#include "purchase/paid_products.h"

#include <algorithm>
#include <cstdlib>
#include <string>
#include <vector>

#include "app/on_message.h"
#include "base/cells.h"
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
constexpr const char* kGivenToSdk = "PaidThroughSdk";

std::string paid_key(int32_t product) { return "PaidAt" + std::to_string(product); }

/// A bundle is paid for as what lies in it.
std::vector<int32_t> products_in(int32_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    std::vector<int32_t> all = row ? row->mGiftList : std::vector<int32_t>{};
    all.push_back(product);
    return all;
}

/// What was given to the SDK and is neither delivered nor known to have ended.
std::vector<int32_t> open_at_sdk() {
    std::vector<int32_t> open;
    for (const double product : split_strs_to_number(LCGetUserCfgStr(kGivenToSdk), '|')) {
        if (is_paid(static_cast<int32_t>(product))) open.push_back(static_cast<int32_t>(product));
    }
    return open;
}

void keep_time(int32_t product, int64_t time) {
    for (const int32_t part : products_in(product)) LCSetUserCfgInt(paid_key(part), time);
}

/// Many features ask the server what a delivery has changed, in the same moment, and offer the product until they have
/// its answer.
struct Deliveries {
    struct Fresh {
        int32_t product;
        double when;
    };
    std::vector<Fresh> fresh;
};

Deliveries::Fresh await_news(int32_t product) {
    keep_time(product, get_local_time() - kLongestDelivery + kLongestNews);
    return {product, game_clock().steady()};
}

void take_delivery(int32_t product) {
    if (!is_paid(product)) return;
    // The player can have as many as he likes, and their window counts this one itself.
    if (is_product_of_kind(product, PRODUCT_DIAMONDS)) return keep_time(product, 0);
    session().get<Deliveries>().fresh.push_back(await_news(product));
}

bool is_known_everywhere(const Deliveries::Fresh& delivery) {
    if (!is_paid(delivery.product)) return true;  // the news took too long, and he may pay for another by now
    const bool known = !get_packet_mgr().awaits_answer(delivery.when);
    if (known) keep_time(delivery.product, 0);
    return known;
}

void look_for_news() {
    auto& fresh = session().get<Deliveries>().fresh;
    if (get_packet_mgr().failed().empty()) {
        std::erase_if(fresh, is_known_everywhere);
    } else {  // the line is broken, and the questions go out again when it is back
        for (Deliveries::Fresh& delivery : fresh) delivery = await_news(delivery.product);
    }
}

}  // namespace

bool is_paid(int32_t product) {
    return std::ranges::any_of(products_in(product), [](int32_t part) {
        return std::abs(get_local_time() - LCGetUserCfgInt(paid_key(part))) < kLongestDelivery;
    });
}

void keep_paid(int32_t product) { keep_time(product, get_local_time()); }

void keep_paid_through_sdk(int32_t product) {
    std::string open = std::to_string(product);
    for (const int32_t other : open_at_sdk()) open += "|" + std::to_string(other);
    LCSetUserCfgStr(kGivenToSdk, open);
    keep_paid(product);
}

void forget_paid(int32_t product) {
    if (is_paid(product)) keep_time(product, 0);
}

void hear_deliveries(Node& world) {
    on_message(world, [](const JexMsgMallBuyMsgAck& bought) { take_delivery(static_cast<int32_t>(bought.mGiftId)); });
    world.every(0.1, [](double) { look_for_news(); });
    // The SDK doesn't say which payment has ended: of several, any may still be paid.
    world.listen(EVN_SDK, [](const SdkEvent& event) {
        const std::vector<int32_t> open = open_at_sdk();
        if (event.news != SdkNews::PayEnd || open.size() != 1) return;
        LCSetUserCfgStr(kGivenToSdk, "");
        if (!event.ok()) forget_paid(open[0]);
    });
}
