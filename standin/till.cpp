#include "standin/till.h"

#include <algorithm>

#include "protocol/mall.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/web_counter.h"
#include "tables/purchase/chart.h"

namespace {

struct Till {
    std::vector<std::function<bool(const Payment&)>> sellers;
    std::vector<std::function<void(const Payment&)>> listeners;
    bool total_due = false;  // the player has just come in
};

constexpr int32_t kVoucherPoints = 100030;

void take_from_counter(StandIn& servers, WebCounter& counter) {
    WebCounter::Due due = counter.fetch(count_held(servers.account, kVoucherPoints));
    if (due.points > 0) change_item(servers, kVoucherPoints, -static_cast<int32_t>(due.points));
    for (Payment& payment : due.payments) pay_for(servers, std::move(payment));
    give(servers, due.gifts, PHPCMD);
}

}  // namespace

void sell(StandIn& servers, std::function<bool(const Payment&)> deliver) {
    servers.part<Till>().sellers.push_back(std::move(deliver));
}

void on_payment(StandIn& servers, std::function<void(const Payment&)> listener) {
    servers.part<Till>().listeners.push_back(std::move(listener));
}

void pay_for(StandIn& servers, Payment payment) {
    const Till& till = servers.part<Till>();
    if (payment.cents == 0) payment.cents = get_gift_price(payment.product) * 100;
    const int32_t total = servers.account.of<PaidSoFar>().cents += payment.cents;
    if (std::ranges::none_of(till.sellers, [&](const auto& deliver) { return deliver(payment); }))
        log_line("StandIn", {{"product", payment.product}}, "is sold by nobody");
    for (const auto& listener : till.listeners) listener(payment);
    did(servers, Deed::Paid, 1, payment.product);
    servers.push(JexMsgMallBuyMsgAck{payment.cents, total, payment.product});
}

void answer_till(StandIn& servers) {
    Till& till = servers.part<Till>();

    on_poll(servers, [&servers, counter = web_counter_of(servers.account)] { take_from_counter(servers, *counter); });
    on_deed(servers, [&](const Done& done) { till.total_due |= done.deed == Deed::Login; });
    on_tick(servers, [&] {
        const int32_t total = servers.account.of<PaidSoFar>().cents;
        if (std::exchange(till.total_due, false) && total > 0) servers.push(JexMsgMallBuyMsgAck{.mTotalNum = total});
    });
}
