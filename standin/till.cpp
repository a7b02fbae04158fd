#include "standin/till.h"

#include <algorithm>

#include "protocol/mall.h"
#include "standin/deeds.h"
#include "standin/server.h"

namespace {

struct Till {
    std::vector<std::function<bool(const Payment&)>> sellers;
    std::vector<std::function<void(const Payment&)>> listeners;
};

}  // namespace

void sell(StandIn& servers, std::function<bool(const Payment&)> deliver) {
    servers.part<Till>().sellers.push_back(std::move(deliver));
}

void on_payment(StandIn& servers, std::function<void(const Payment&)> listener) {
    servers.part<Till>().listeners.push_back(std::move(listener));
}

void pay_for(StandIn& servers, Payment payment) {
    const Till& till = servers.part<Till>();
    const int32_t total = servers.account.of<PaidSoFar>().cents += payment.cents;
    if (std::ranges::none_of(till.sellers, [&](const auto& deliver) { return deliver(payment); }))
        log_line("StandIn", {{"product", payment.product}}, "is sold by nobody");
    for (const auto& listener : till.listeners) listener(payment);
    did(servers, Deed::Paid, 1, payment.product);
    servers.push(JexMsgMallBuyMsgAck{payment.cents, total, payment.product});
}

void answer_till(StandIn&) {}
