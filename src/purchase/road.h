#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "purchase/offers.h"
#include "tables/purchase/chart.h"

class BaseView;

// From a buy button to a paid order: the web service makes the order, and it is paid with points, out of the balance
// or through the channel's SDK. The client grants nothing. The game server delivers and says so with 924
// (JexMsgMallBuyMsgAck), which whoever sells the product hears, window or not.

enum class PayWay { Points, Sdk, Balance };

/// Made by whoever shows the player the product and its price, and kept by the button that he may press:
///
///     const Purchase offer{.product = row->mID};
///     show_price(*ui.buy, offer);  // purchase/price.h
///     ui.buy->on_click([offer] { buy_mall_gift(offer); });
struct Purchase {
    int32_t product = 0;           // of the price chart
    std::optional<int32_t> price;  // whole yuan, in place of the chart's
    std::string extension;         // what the player has chosen, for the server
    std::string name;              // of a product that the chart doesn't have
    bool may_use_points = false;   // the voucher points in the bag; only diamond packs take them
    std::string shown = offer_now(product);

    int32_t yuan() const { return price.value_or(get_gift_price(product)); }
    bool is_as_shown() const { return !shown.empty() && shown == offer_now(product); }
};

/// It tells the player every failure. Nothing is paid for an offer that has ended or changed since he was shown it. A
/// buy whose order hasn't come yet is void when the next one begins, so that nothing is paid that he has tapped past.
/// What is paid for isn't sold again before it was delivered. The purse that its price named pays without a question;
/// where another one has to pay by then, he is asked.
void buy_mall_gift(const Purchase& shown);
void buy_mall_gift(Purchase&& made_at_the_press) = delete;  // it would be what is on sale by then, not what he saw

/// For a pop-up that offers this one product: it closes as soon as the offer ends or changes, and says so.
void close_with_offer(BaseView& popup, Purchase purchase);

enum PayType : int32_t { PAY_ANY_WAY = 0, PAY_SDK_ONLY = 1 };  // any other: not with points
/// None where the balance decides, and nobody knows it.
std::optional<PayWay> choose_pay_way(int32_t price, int32_t pay_type, std::optional<int64_t> usable_points,
                                     std::optional<double> balance);
std::optional<PayWay> way_to_pay(const Purchase& offer);  // with what the player has now
/// The one that its price names. While nobody knows the balance, it is in money.
PayWay shown_way_to_pay(const Purchase& offer);

/// Has the web service redeem a code, one at a time: of a double tap, the second would be refused as used. The rewards
/// come from the game server; only a refusal is told.
void use_gift_code(std::string_view code);
