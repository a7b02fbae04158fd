#include "standin/till.h"

#include <algorithm>

#include "protocol/mall.h"
#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/resets.h"
#include "standin/web_counter.h"
#include "tables/activity/celebration.h"
#include "tables/activity/treasure.h"
#include "tables/events/draws.h"
#include "tables/events/entries.h"
#include "tables/events/patrol.h"
#include "tables/gifts/daily_gift.h"
#include "tables/gifts/offers.h"
#include "tables/purchase/chart.h"

namespace {

struct Till {
    std::vector<std::function<bool(const Payment&)>> sellers;
    std::vector<std::function<std::optional<bool>(const Payment&)>> shelves;
    std::vector<std::function<void(const Payment&)>> listeners;
    bool total_due = false;  // the player has just come in
};

void take_from_counter(StandIn& servers, WebCounter& counter) {
    counter.set_dearer(servers.trouble.dearer);
    WebCounter::Due due = counter.fetch(count_held(servers.account, ITM_MY_DAIJQ));
    if (due.points > 0) change_item(servers, ITM_MY_DAIJQ, -static_cast<int32_t>(due.points));
    for (Payment& payment : due.payments) pay_for(servers, std::move(payment));
    give(servers, due.gifts, PHPCMD);
}

/// A bundle counts as what lies in it.
void count_sale(PaidSoFar& paid, int64_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    for (const int32_t part : row ? row->mGiftList : std::vector<int32_t>{}) count_sale(paid, part);
    const int32_t limit = get_sale_limit(product);
    if (++paid.today[product] > limit && limit > 0) paid.too_often.insert(product);
}

bool is_on_sale(const Till& till, const Payment& payment) {
    return std::ranges::all_of(till.shelves, [&](const auto& is_on_sale) { return is_on_sale(payment) != false; });
}

void refuse(StandIn& servers, const Payment& payment) {
    PaidSoFar& paid = servers.account.of<PaidSoFar>();
    log_line("StandIn", {{"product", payment.product}}, "isn't on sale now");
    paid.in_vain.insert(payment.product);
    WebCounter& counter = *web_counter_of(servers.account);
    if (paid.refunds) counter.set_balance(counter.balance() + payment.cents / 100);
}

}  // namespace

int32_t get_sale_limit(int64_t product) {
    const auto id = static_cast<int32_t>(product);
    if (const auto* pack = get_gift_daily_red(id)) return pack->mMaxNum;
    if (const auto* card = table_of<GiftCsvXSJX>().find(id)) return card->mTimes;
    if (const auto* deal = get_gift_daily_buy_data(id)) return deal->mNumBuy;
    if (const auto* pack = get_novice_gift_data(id)) return pack->mMaxNum;
    if (const auto* keys = get_act_treasure_gift(id)) return keys->mLimitTime;
    if (const auto* goods = table_of<FestivalGoods>().find(id)) return goods->mLimit;
    for (const ActCsvGift* gift : std::initializer_list<const ActCsvGift*>{
             get_act_xunshi_gift(id), get_act_goddess_gift(id), get_act_turntable_gift_data(id)}) {
        if (gift) return gift->mLimitTime;
    }
    for (const ActCsvHeroTrial& trial : table_of<ActCsvHeroTrial>().rows()) {
        if (trial.mGiftID == id) return trial.mMaxNum;
    }
    const MallCsvChart* row = get_mall_chart_data(product);
    const bool lasts_longer =  // with every further one
        row && (row->mType == PRODUCT_DIAMONDS || row->mType == PRODUCT_MONTH_CARD || row->mType == PRODUCT_PRIVILEGE);
    return !row || lasts_longer || !row->mGiftList.empty() ? 0 : 1;
}

void sell(StandIn& servers, std::function<bool(const Payment&)> deliver) {
    servers.part<Till>().sellers.push_back(std::move(deliver));
}

void sell_only_while(StandIn& servers, std::function<std::optional<bool>(const Payment&)> is_on_sale) {
    servers.part<Till>().shelves.push_back(std::move(is_on_sale));
}

void on_payment(StandIn& servers, std::function<void(const Payment&)> listener) {
    servers.part<Till>().listeners.push_back(std::move(listener));
}

void pay_for(StandIn& servers, Payment payment) {
    const Till& till = servers.part<Till>();
    if (payment.cents == 0) payment.cents = get_gift_price(payment.product) * 100;
    if (!is_on_sale(till, payment)) return refuse(servers, payment);
    const int32_t total = servers.account.of<PaidSoFar>().cents += payment.cents;
    count_sale(servers.account.of<PaidSoFar>(), payment.product);
    if (std::ranges::none_of(till.sellers, [&](const auto& deliver) { return deliver(payment); }))
        log_line("StandIn", {{"product", payment.product}}, "is sold by nobody");
    for (const auto& listener : till.listeners) listener(payment);
    did(servers, Deed::Paid, 1, payment.product);
    servers.push(JexMsgMallBuyMsgAck{payment.cents, total, payment.product});
}

void answer_till(StandIn& servers) {
    Till& till = servers.part<Till>();

    on_poll(servers, [&servers, counter = web_counter_of(servers.account)] { take_from_counter(servers, *counter); });
    on_new_day(servers, [&] { servers.account.of<PaidSoFar>().today.clear(); });
    on_deed(servers, [&](const Done& done) { till.total_due |= done.deed == Deed::Login; });
    on_tick(servers, [&] {
        const int32_t total = servers.account.of<PaidSoFar>().cents;
        if (std::exchange(till.total_due, false) && total > 0) servers.push(JexMsgMallBuyMsgAck{.mTotalNum = total});
    });
}
