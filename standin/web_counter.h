#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "base/cells.h"
#include "base/json.h"
#include "standin/till.h"

struct Account;

/// The web service's counter: it makes orders, keeps the balance and redeems codes. It works on the service's thread,
/// and what is paid or redeemed waits here until the game side fetches it.
class WebCounter {
public:
    // What the service answers
    Json order(Payment payment);
    Json pay_with_points(const std::string& order, int64_t yuan);
    Json pay_from_balance(const std::string& order, int64_t yuan);
    Json redeem(const std::string& code);

    /// The channel has taken the money for an order. False where there is none, or it was paid before.
    bool paid_through_sdk(const std::string& order);

    int64_t balance() const;
    void set_balance(int64_t yuan);

    /// For the game side, which says how many voucher points lie in the bag.
    struct Due {
        std::vector<Payment> payments;
        int64_t points = 0;  // that some of them cost
        std::vector<ItemCount> gifts;
    };
    Due fetch(int64_t points_in_bag);
    void set_dearer(bool dearer);  // than any client knows
    /// It takes its time to book what is paid, and takes no other payment meanwhile.
    void set_booking(bool on);

private:
    Json pay(const std::string& order, int64_t yuan, int64_t& purse);

    mutable std::mutex mutex_;
    int64_t balance_ = 0, points_ = 0, orders_made_ = 0;
    bool dearer_ = false, booking_ = false;
    std::map<std::string, Payment> unpaid_;
    std::set<std::string> redeemed_;
    Due due_;
};

/// The account's; the service holds it too.
std::shared_ptr<WebCounter> web_counter_of(const Account& account);
