// A payment takes four steps, each begun by the answer to the one before:
//
// 1. `buy_mall_gift`, at the touch: the product is on sale as it was shown, and isn't being paid for already.
// 2. `getOrderId`: the web service makes an order and names its bill. Nothing is paid yet, and another touch voids it.
// 3. `do_apply_pay`: once more whether the offer still holds, and what the balance is now; then points, the balance or
//    the channel's SDK pay. Where that purse isn't the one that the price had named, the player is asked, and a yes
//    begins anew. From here on the product counts as paid (paid_products.h), whatever becomes of the answer.
// 4. 924, from the game server: it is delivered, and may be sold again as soon as the windows know what is left of it.

#include "purchase/road.h"

#include <map>

#include "app/debug.h"
#include "app/in_battle.h"
#include "app/timers.h"
#include "app/view.h"
#include "app/voucher.h"
#include "base/game_text.h"
#include "base/text.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/popups/in_turn.h"
#include "device/app_life.h"
#include "device/channel_sdk.h"
#include "device/platform.h"
#include "device/web_service.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "player/battle_bag.h"
#include "purchase/buy_tips.h"
#include "purchase/haste.h"
#include "purchase/paid_products.h"
#include "purchase/payment.h"
#include "purchase/price.h"

namespace {

constexpr int64_t kAgreed = 1;  // the web service's "retCode"

int32_t pay_type_of(int32_t product) {
    const MallCsvChart* row = get_mall_chart_data(product);
    return row ? static_cast<int32_t>(to_number(row->mMoneyType).value_or(0)) : PAY_ANY_WAY;
}

/// One buy, with all that was true when the player pressed.
struct Order {
    Purchase wanted;
    int32_t price = 0;
    PayWay purse = PayWay::Sdk;  // that the price named
    Json record;                 // what the SDK gets
    std::string bill;            // of the web service: it is paid once, however often it is sent
};

/// The requests that are under way. Ending one voids its answer.
struct Road {
    Subscription order, code;
    std::map<int32_t, Subscription> payments;  // by product
};
Road& road() { return session().get<Road>(); }

/// What a player has typed can't add a field to a form.
std::string form_value(std::string_view text) {
    std::string value;
    for (const char byte : text) {
        const auto code = static_cast<unsigned char>(byte);
        const bool special = code < 0x20 || code == 0x7f || std::string_view("%&=+#").find(byte) != text.npos;
        value += special ? format_text("%%%02x", {static_cast<int>(code)}) : std::string(1, byte);
    }
    return value;
}

Subscription post_form(std::string_view request, const std::string& form, WebCallback callback) {
    return JexHttpGetOrderID(true, get_url_of(request), form, std::move(callback));
}

bool is_answer(const WebReply& reply) { return reply.arrived && reply.table.has("retCode"); }
bool is_agreed(const WebReply& reply) { return reply.table["retCode"].integer() == kAgreed; }

void tell_failure(std::string_view tag = {}) { show_tips_pop(1427, "购买失败", tag); }

void tell_change(int32_t product) {
    show_pop_tips("礼包已更新，请重新查看");
    renew_offer(product);
}

void tell_that_one_is_under_way() { show_pop_tips("上一笔支付还在处理，请稍候"); }

void tell_refusal(const WebReply& reply) {
    const std::string why = reply.table["retMsg"].text();
    if (why.empty()) {
        tell_failure();
    } else {
        show_pop_tips(why);
    }
}

void voucher_pay_call(int32_t product, const WebReply& reply) {
    if (!is_answer(reply)) return show_pop_tips("支付结果还在确认，请稍候");  // he may have paid
    if (!is_agreed(reply)) {
        forget_paid(product);
        return tell_refusal(reply);
    }
    keep_taken(product);
    if (const Json& left = reply.table["data"]["vocher"]; !left.is_null()) set_my_voucher(left.number());
    show_tips_pop(1193, "购买成功");
}

void do_apply_pay(Order order);

/// A service that is still booking one payment refuses the next, or finds too little for both. That one goes out again
/// by itself, and counts as paid meanwhile.
void pay_after_others(const Order& order) {
    add_common_timer(1, [order, product = order.wanted.product] {
        if (waits_for_others(product)) return pay_after_others(order);
        road().payments[product] = req_my_voucher([order, product](auto) {
            forget_paid(product);
            do_apply_pay(order);
        });
    });
}

void pay_at_service(std::string_view request, const Order& order, std::optional<double> balance = {}) {
    const std::string form = format_text(
        "rid=%s&server_id=%s&money=%d&order_id=%s&sign_str=%s",
        {order.record["RoleId"].text(), order.record["ZoneId"].text(), order.price, order.bill, LCGetDeviceID()});
    const int32_t product = order.wanted.product;
    keep_paid(product, order.price, balance);
    road().payments[product] = post_form(request, form, [=](const WebReply& reply) {
        const bool refused = is_answer(reply) && !is_agreed(reply);
        if (!refused || !waits_for_others(product)) return voucher_pay_call(product, reply);
        tell_that_one_is_under_way();
        pay_after_others(order);
    });
}

void pay_through_sdk(const Order& order) {
    const int32_t product = order.wanted.product;
    if (is_platform_win()) return show_tips_pop(23000091, "暂不支持");
    keep_paid_through_sdk(product, order.price);  // before the call: the answer may come inside it
    if (start_qv_pay(order.record)) return lock_global_touch();
    forget_paid(product);
    show_tips_pop(23000092, "支付操作失败");
}

std::string name_of(const Purchase& wanted) {
    const MallCsvChart* row = get_mall_chart_data(wanted.product);
    return row ? row->mName : wanted.name.empty() ? "礼包" : wanted.name;
}

/// The purse that the price had named is another one by now. The service may have taken so long that he fights, or
/// plays one of the little games.
void ask_for_other_purse(const Order& order, PayWay way) {
    const std::string why = way == PayWay::Sdk ? name_of_purse(order.purse) + "不足，" : "";
    const std::string text = format_text("%s是否继续购买%s？", {why, name_of(order.wanted)});
    const auto ask = [offer = order.wanted, text] { onBuyGift(offer, {.text = text}); };
    const bool is_busy = is_battle_run() || GAME_IS_PLAYED.ask();
    is_busy ? open_in_turn(Unasked::Result, "purse_" + std::to_string(order.wanted.product), ask) : ask();
}

void do_apply_pay(Order order) {
    if (order.bill.empty()) return tell_failure("[2]");
    if (!order.wanted.is_as_shown()) return tell_change(order.wanted.product);  // an order that nobody pays for is void
    const auto way = way_to_pay(order.wanted);
    if (!way) return tell_failure();
    if (way != order.purse) return ask_for_other_purse(order, *way);
    order.record.set("MyBill", order.bill);
    log_line("Pay", {{"product", order.wanted.product}, {"bill", order.bill}});
    if (is_debug()) show_pop_tips("代金券 MoneyType ：" + order.bill);
    switch (*way) {
        case PayWay::Points: lock_global_touch(); return pay_at_service("useCashPay", order);
        case PayWay::Balance: return pay_at_service("useVoucherPay", order, my_voucher());
        case PayWay::Sdk: return pay_through_sdk(order);
    }
}

void get_pay_bill(Order order, const WebReply& reply) {
    if (!is_answer(reply)) return tell_failure("[1]");
    if (is_agreed(reply)) {
        const Json& bill = reply.table["data"]["data"]["orderId"];
        order.bill = bill.is_null() ? "" : bill.as_text();
        // He may have filled up his balance since it was last heard of, or a lost answer has cost some of it.
        road().order = req_my_voucher([order = std::move(order)](auto) { do_apply_pay(order); });
        return;
    }
    if (reply.table["isAlert"].integer() == 0) return tell_refusal(reply);
    popups().openTipBox({.text = reply.table["retMsg"].text(), .buttons = {{}}, .locked = true});
}

void pay_for_item(Order order) {
    const BatOBJBag& bag = get_battle_bag();
    const std::string form = format_text(
        "channel=%s&extend=%s&grade_id=%d&level=%d&money=%d&player_id=%s&role_name=%s&role_time=%d&server_id=%d"
        "&sign_str=%s&user_id=%d",
        {web_identity().channel, form_value(order.wanted.extension), order.wanted.product, bag.mPlyLvl, order.price,
         std::to_string(get_role_id()), form_value(bag.mNick), bag.mRoleTM, get_qvlogin_inf().mWholdId, LCGetDeviceID(),
         get_user_id()});
    road().order = post_form("getOrderId", form,
                             [order = std::move(order)](const WebReply& reply) { get_pay_bill(order, reply); });
}

void show_error_tip(int32_t code, const std::string& text) {
    show_tips_pop(code, text.empty() ? "该兑换码无效" : text);
}

}  // namespace

std::optional<PayWay> choose_pay_way(int32_t price, int32_t pay_type, std::optional<int64_t> usable_points,
                                     std::optional<double> balance) {
    if (pay_type == PAY_ANY_WAY && usable_points >= price) return PayWay::Points;
    if (pay_type == PAY_SDK_ONLY) return PayWay::Sdk;
    if (!balance) return {};
    return price > *balance ? PayWay::Sdk : PayWay::Balance;
}

std::optional<PayWay> way_to_pay(const Purchase& offer) {
    const auto points = offer.may_use_points ? std::optional(get_battle_bag().get_bag_voucher()) : std::nullopt;
    return choose_pay_way(offer.yuan(), pay_type_of(offer.product), points, my_voucher());
}

PayWay shown_way_to_pay(const Purchase& offer) { return way_to_pay(offer).value_or(PayWay::Sdk); }

void buy_mall_gift(const Purchase& purchase) {
    if (is_hasty()) return;
    if (is_paid(purchase.product)) return tell_that_one_is_under_way();
    if (!purchase.is_as_shown()) return tell_change(purchase.product);
    road().order.end();
    if (purchase.product == 0 || (!get_mall_chart_data(purchase.product) && !purchase.price)) return tell_failure();
    renew_offer(purchase.product);  // what ends without a word has ended before it is paid for

    Order order{.wanted = purchase, .price = purchase.yuan(), .purse = shown_way_to_pay(purchase)};
    order.record = create_pay_arg(order.price, name_of(purchase), std::to_string(purchase.product));
    order.record.set("MoneyType", pay_type_of(purchase.product));
    lock_world_touch();
    pay_for_item(std::move(order));
}

void close_with_offer(BaseView& popup, Purchase purchase) {
    popup.every(0.5, [&popup, purchase = std::move(purchase)](double) {
        if (purchase.is_as_shown() || is_paid(purchase.product)) return;
        tell_change(purchase.product);
        popup.onClose();
    });
}

void use_gift_code(std::string_view code) {
    if (road().code) return show_pop_tips("上一个兑换码还在核对，请稍候");
    const BatOBJBag& bag = get_battle_bag();
    const std::string form = format_text(
        "channel=%s&gift_code=%s&player_id=%s&role_name=%s&server_id=%d&sign_str=%s&user_id=%d&level=%d&stage=%d",
        {web_identity().channel, form_value(code), std::to_string(get_role_id()), form_value(bag.mNick),
         get_qvlogin_inf().mWholdId, LCGetDeviceID(), get_user_id(), bag.mPlyLvl, bag.get_main_cur_wave()});
    road().code = post_form("useGift", form, [](const WebReply& reply) {
        if (!is_answer(reply)) {
            show_tips_pop(1936, "兑换失败");
        } else if (!is_agreed(reply)) {
            show_error_tip(static_cast<int32_t>(reply.table["retCode"].integer()), reply.table["retMsg"].text());
        }
    });
}
