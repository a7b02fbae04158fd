#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

class StandIn;

// Where real money arrives. For each payment the till lets the product's feature deliver, then tells everybody who
// counts payments, then the client (924).

struct Payment {
    int64_t product = 0;  // of the price chart
    int32_t cents = 0;
    std::string extension;  // what the player chose, as the client sent it with the order
};

/// Says what a feature's products deliver. It is asked about every payment, and answers whether the product was its
/// own.
///
///     sell(servers, [&](const Payment& paid) {
///         const WeekCardRow* card = get_week_card_by_product(paid.product);
///         if (card) give(servers, card->mRewards, GETWAY_GIFTGO);
///         return card != nullptr;
///     });
void sell(StandIn& servers, std::function<bool(const Payment&)> deliver);

/// For what is sold only at times: whether it is on sale just now, for this price; none for somebody else's. Who pays
/// otherwise gets nothing, as from any server.
void sell_only_while(StandIn& servers, std::function<std::optional<bool>(const Payment&)> is_on_sale);

/// Hears of every payment, after its delivery: for VIP points and top-up events.
void on_payment(StandIn& servers, std::function<void(const Payment&)> listener);

/// As if the player had paid: a test's way past the web service. Without cents, the chart's price.
void pay_for(StandIn& servers, Payment payment);

/// What the player has paid so far. A feature's share of the veteran may raise it.
struct PaidSoFar {
    int32_t cents = 0;
    std::map<int64_t, int32_t> today;  // by product: how often
    /// What he has paid for more often than he may have it. It is delivered all the same: the money is gone. Only a
    /// client that offers it again lets that happen.
    std::set<int64_t> too_often;
    /// What he has paid for while it wasn't on sale: he was shown something that had ended.
    std::set<int64_t> in_vain;
    bool refunds = true;  // whether such money goes back to his balance
};
/// How often a product can be had in its period; 0: as often as he likes.
int32_t get_sale_limit(int64_t product);
