#include "purchase/paid_products.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "app/on_message.h"
#include "app/voucher.h"
#include "base/cells.h"
#include "base/clock.h"
#include "base/format.h"
#include "base/owner.h"
#include "base/text.h"
#include "base/times.h"
#include "device/channel_sdk.h"
#include "device/settings.h"
#include "net/packet_mgr.h"
#include "protocol/mall.h"
#include "tables/purchase/chart.h"

namespace {

enum class State {
    Sent,       // and its delivery is awaited
    Waiting,    // until the service has booked others; then it is sent again
    AtSdk,      // the player is in the shop's own window
    Delivered,  // and the windows ask what that has changed
    Unheard,    // delivered, and they ask only in the round after a break
    Over,
};

constexpr int64_t kLongestDelivery = 600;  // seconds
constexpr double kLongestBooking = 60;     // that the service needs for a payment, also behind an error page
constexpr double kLongestSilence = 120;    // of the SDK, while the player is back in the game

/// Seconds until its product is sold again, whatever has become of it.
int64_t longest(State state) {
    switch (state) {
        case State::Delivered: return 30;  // a late question is asked three times
        case State::Unheard: return 90;    // that round takes a minute
        case State::Over: return 0;
        default: return kLongestDelivery;
    }
}

/// A product has one at a time that isn't over.
struct Payment {
    int32_t product = 0, yuan = 0;
    State state = State::Sent;
    std::optional<double> balance = {};  // that it is paid out of, as it was before
    bool taken = false;                  // the service has said so; the game server may still give it back
    double since = game_clock().steady();
    int64_t until = get_local_time() + longest(state);

    double seconds() const { return game_clock().steady() - since; }
    /// The clock may have been set: by a slow server a little, by the player a lot.
    bool is_open() const {
        const int64_t left = until - get_local_time();
        return state != State::Over && left > 0 && left <= 2 * kLongestDelivery;
    }
};

constexpr std::string_view kOpen = "OpenPayments", kPaidInAll = "PaidInAll";  // the role's settings

/// From before the login. No other payment waits for these: what the service refuses is told at once.
std::vector<Payment> read_open() {
    std::vector<Payment> all;
    const std::string text = LCGetUserCfgStr(kOpen);
    for (const std::string_view payment : string_split(text, '|')) {
        const std::vector<double> numbers = split_strs_to_number(payment, ',');
        all.push_back({.product = static_cast<int32_t>(number_at(numbers, 0)),
                       .yuan = static_cast<int32_t>(number_at(numbers, 2)),
                       .since = game_clock().steady() - kLongestBooking,
                       .until = static_cast<int64_t>(number_at(numbers, 1))});
    }
    return all;
}

/// All since the login, in the order in which they were sent, and those that were open before it.
struct Payments {
    std::vector<Payment> all = read_open();
    int failed = 0;         // of those at the SDK
    Subscription question;  // for the balance
};
Payments& payments() { return session().get<Payments>(); }

/// What waits isn't paid yet, and nobody sends it again after the client's end.
void write_open() {
    std::string text;
    for (const Payment& payment : payments().all) {
        if (payment.is_open() && payment.state != State::Waiting)
            text += format_text("%d,%d,%d|", {payment.product, payment.until, payment.yuan});
    }
    LCSetUserCfgStr(kOpen, text);
}

void keep(const Payment& payment) {
    payments().all.push_back(payment);
    write_open();
}

void set_state(Payment& payment, State state) {
    payment.state = state;
    payment.since = game_clock().steady();
    payment.until = get_local_time() + longest(state);
    write_open();
}

Payment* latest_payment(int32_t product) {
    for (Payment& payment : payments().all | std::views::reverse) {
        if (payment.product == product) return &payment;
    }
    return nullptr;
}

/// A bundle is paid for as what lies in it.
std::vector<int32_t> products_in(int32_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    std::vector<int32_t> all = row ? row->mGiftList : std::vector<int32_t>{};
    all.push_back(product);
    return all;
}

bool is_at_sdk(const Payment& payment) { return payment.state == State::AtSdk; }

/// When a payment fails, the SDK doesn't say which: that is clear only when as many have failed as are open.
void free_failed() {
    auto& [all, failed, question] = payments();
    if (failed < std::ranges::count_if(all, is_at_sdk)) return;
    failed = 0;
    for (Payment& payment : all) {
        if (is_at_sdk(payment)) set_state(payment, State::Over);
    }
}

/// What the balance is if this one has come to nothing. None while a later one may do so, too.
std::optional<double> balance_without(const Payment& payment) {
    std::optional<double> left = payment.balance;
    for (const Payment& later : payments().all | std::views::reverse) {
        if (&later == &payment || !left) break;
        if (later.taken && later.state == State::Sent && later.is_open()) return {};
        if (later.taken) *left -= later.yuan;
    }
    return left;
}

bool is_in_doubt(const Payment& payment) {
    const bool is_awaited = payment.state == State::Sent && payment.is_open();
    return is_awaited && payment.seconds() > kLongestBooking && balance_without(payment);
}

/// The game server may give the money back, too. A minute later the balance tells that nothing is paid, and the product
/// is free again.
void look_at_balance() {
    if (payments().question || std::ranges::none_of(payments().all, is_in_doubt)) return;
    payments().question = req_my_voucher([](std::optional<double> told) {
        for (Payment& payment : payments().all | std::views::reverse) {
            if (!is_in_doubt(payment)) continue;
            if (told == balance_without(payment)) {
                payment.taken = false;
                set_state(payment, State::Over);
            } else if (told) {
                payment.balance.reset();
            } else {
                payment.since = game_clock().steady();
            }
        }
    });
}

void take_delivery(Payment& payment, State how) {
    payment.taken = payment.balance.has_value();  // also where the service's own answer is lost
    // The player can have as many diamonds as he likes, and their window counts these itself.
    set_state(payment, is_product_of_kind(payment.product, PRODUCT_DIAMONDS) ? State::Over : how);
}

/// The news of a delivery gets lost with the line, but the next login tells what he has paid in all. It doesn't say for
/// what: that is clear only when it covers whatever is open.
void take_unheard(int64_t cents) {
    std::vector<Payment*> awaited;
    for (Payment& payment : payments().all) {
        if (!payment.is_open() || (payment.state != State::Sent && !is_at_sdk(payment))) continue;
        awaited.push_back(&payment);
        cents -= payment.yuan * 100;
    }
    if (cents < 0) return;
    for (Payment* payment : awaited) take_delivery(*payment, State::Unheard);
}

/// The balance may have paid for it though its own answer was lost. A login that tells no new sum leaves it as it is.
void hear_delivery(Node& world, const JexMsgMallBuyMsgAck& bought) {
    Payment* payment = latest_payment(static_cast<int32_t>(bought.mGiftId));
    if (payment && payment->is_open()) take_delivery(*payment, State::Delivered);
    const int64_t before = LCGetUserCfgInt(kPaidInAll);
    if (bought.mGiftId > 0 || bought.mTotalNum > before) world.hold(req_my_voucher());
    if (bought.mGiftId < 1 && bought.mTotalNum > before) take_unheard(bought.mTotalNum - before);
    LCSetUserCfgInt(kPaidInAll, std::max<int64_t>(bought.mTotalNum, before));
    free_failed();
}

/// Many features ask the server what a delivery has changed, in the same moment, and offer the product until they have
/// its answer.
void look_for_news() {
    constexpr double kAtOnce = 0.5;  // whatever he opens later asks for other things
    const JexPacketMgr& packets = get_packet_mgr();
    const bool broken = !packets.failed().empty();
    for (Payment& payment : payments().all) {
        if (!payment.is_open()) continue;
        const bool heard = payment.state == State::Delivered;
        if (broken && (heard || payment.state == State::Unheard)) {
            set_state(payment, State::Unheard);
        } else if (heard && !packets.awaits_answer(payment.since, payment.since + kAtOnce)) {
            set_state(payment, State::Over);
        }
    }
}

}  // namespace

bool is_paid(int32_t product) {
    const std::vector<int32_t> parts = products_in(product);
    return std::ranges::any_of(payments().all, [&](const Payment& payment) {
        const std::vector<int32_t> paid = products_in(payment.product);
        return payment.is_open() && std::ranges::find_first_of(parts, paid) != parts.end();
    });
}

void keep_paid(int32_t product, int32_t yuan, std::optional<double> balance) {
    keep({.product = product, .yuan = yuan, .balance = balance});
}

void keep_paid_through_sdk(int32_t product, int32_t yuan) {
    auto& [all, failed, question] = payments();
    for (Payment& other : all) {
        if (!is_at_sdk(other) || other.seconds() <= kLongestSilence) continue;
        other.state = State::Sent;
        failed = std::max(failed - 1, 0);
    }
    keep({.product = product, .yuan = yuan, .state = State::AtSdk});
}

void keep_taken(int32_t product) {
    if (Payment* payment = latest_payment(product)) payment->taken = payment->balance.has_value();
}

void forget_paid(int32_t product) {
    if (Payment* payment = latest_payment(product)) set_state(*payment, State::Over);
}

bool waits_for_others(int32_t product) {
    Payment* payment = latest_payment(product);
    const bool waits = std::ranges::any_of(payments().all, [payment](const Payment& other) {
        return &other != payment && other.state == State::Sent && other.seconds() < kLongestBooking;
    });
    if (payment && waits) {
        payment->state = State::Waiting;
        write_open();
    }
    return waits;
}

void hear_deliveries(Node& world) {
    on_message(world, [&world](const JexMsgMallBuyMsgAck& bought) { hear_delivery(world, bought); });
    world.every(0.1, [](double) {
        look_for_news();
        look_at_balance();
    });
    world.listen(EVN_SDK, [](const SdkEvent& event) {
        if (event.news != SdkNews::PayEnd || event.ok()) return;
        ++payments().failed;
        free_failed();
    });
}
