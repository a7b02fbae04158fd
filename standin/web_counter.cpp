#include "standin/web_counter.h"

#include <utility>

#include "standin/account.h"
#include "tables/special_items.h"

namespace {

constexpr int kNoSuchOrder = 2, kTooPoor = 3, kOtherPrice = 4, kBooking = 5, kNoSuchCode = 100001, kCodeUsed = 100002;

const std::map<std::string, std::vector<ItemCount>>& gift_codes() {
    static const std::map<std::string, std::vector<ItemCount>> codes = {
        {"WELCOME", {{ITM_MY_GEMS, 300}, {LOW_R_ITEM, 10}}},
        {"青砖城", {{ITM_MY_GOLD, 100'000}, {102005, 50}}},
    };
    return codes;
}

Json agreed(Json data) { return Json::Fields{{"retCode", 1}, {"data", std::move(data)}}; }
Json refused(int code, const char* why) { return Json::Fields{{"retCode", code}, {"retMsg", why}}; }

struct AccountsCounter {
    std::shared_ptr<WebCounter> counter = std::make_shared<WebCounter>();
};

}  // namespace

Json WebCounter::order(Payment payment) {
    const std::scoped_lock lock(mutex_);
    if (payment.product <= 0 || payment.cents < 0) return refused(kNoSuchOrder, "没有这件商品");
    if (dearer_) return refused(kOtherPrice, "价格已变动，请重新查看");
    const std::string number = std::to_string(700'000 + ++orders_made_);
    unpaid_[number] = std::move(payment);
    return agreed(Json::Fields{{"data", Json::Fields{{"orderId", number}}}});
}

Json WebCounter::pay(const std::string& order, int64_t yuan, int64_t& purse) {
    const auto open = unpaid_.find(order);
    if (open == unpaid_.end() || open->second.cents != yuan * 100) return refused(kNoSuchOrder, "订单无效");
    if (booking_ && !due_.payments.empty()) return refused(kBooking, "上一笔支付正在入账");
    if (purse < yuan) return refused(kTooPoor, "余额不足");
    purse -= yuan;
    due_.payments.push_back(std::move(unpaid_.extract(open).mapped()));
    return agreed(Json::Fields{{"vocher", balance_}});
}

Json WebCounter::pay_with_points(const std::string& order, int64_t yuan) {
    const std::scoped_lock lock(mutex_);
    const int64_t before = points_;
    Json answer = pay(order, yuan, points_);
    due_.points += before - points_;
    return answer;
}

Json WebCounter::pay_from_balance(const std::string& order, int64_t yuan) {
    const std::scoped_lock lock(mutex_);
    return pay(order, yuan, balance_);
}

bool WebCounter::paid_through_sdk(const std::string& order) {
    const std::scoped_lock lock(mutex_);
    auto open = unpaid_.extract(order);
    if (open) due_.payments.push_back(std::move(open.mapped()));
    return !open.empty();
}

Json WebCounter::redeem(const std::string& code) {
    const std::scoped_lock lock(mutex_);
    const auto gift = gift_codes().find(code);
    if (gift == gift_codes().end()) return refused(kNoSuchCode, "兑换码无效");
    if (!redeemed_.insert(code).second) return refused(kCodeUsed, "兑换码已使用");
    due_.gifts.insert(due_.gifts.end(), gift->second.begin(), gift->second.end());
    return agreed({});
}

int64_t WebCounter::balance() const {
    const std::scoped_lock lock(mutex_);
    return balance_;
}

void WebCounter::set_balance(int64_t yuan) {
    const std::scoped_lock lock(mutex_);
    balance_ = yuan;
}

WebCounter::Due WebCounter::fetch(int64_t points_in_bag) {
    const std::scoped_lock lock(mutex_);
    points_ = points_in_bag - due_.points;
    return booking_ ? Due{} : std::exchange(due_, {});
}

void WebCounter::set_dearer(bool dearer) {
    const std::scoped_lock lock(mutex_);
    dearer_ = dearer;
}

void WebCounter::set_booking(bool on) {
    const std::scoped_lock lock(mutex_);
    booking_ = on;
}

std::shared_ptr<WebCounter> web_counter_of(const Account& account) { return account.of<AccountsCounter>().counter; }
