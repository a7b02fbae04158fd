#include "purchase/price.h"

#include "app/voucher.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "engine/button.h"
#include "player/bag_update.h"
#include "tables/item.h"
#include "tables/special_items.h"

namespace {

/// The purse's name takes the place of the money's sign, wherever the window has put that.
std::string price_in_purse(const Purchase& offer, int32_t yuan, std::string words) {
    const std::string purse = name_of_purse(shown_way_to_pay(offer));
    if (purse.empty()) return words;
    const std::string number = std::to_string(yuan);
    for (const std::string& price : {yuan_text(yuan), money_text(yuan), number}) {
        const size_t at = words.find(price);
        if (at != words.npos) return words.replace(at, price.size(), number + purse);
    }
    return words;
}

void keep_in_purse(Label& label, const Purchase& offer, int32_t yuan, const std::string& in_money) {
    label.set_text(price_in_purse(offer, yuan, in_money));
    label.listen(BAG_UPDATE, [&label, offer, yuan, in_money, shown = label.text()]() mutable {
        if (label.text() != shown) return;  // it says something else by now
        label.set_text(price_in_purse(offer, yuan, in_money));
        shown = label.text();
    });
}

}  // namespace

std::string money_text(int32_t yuan) { return std::string(MONEY_SIGN) + std::to_string(yuan); }
std::string yuan_text(int32_t yuan) { return format_game_text(1603, "%d元", {yuan}); }

std::string name_of_purse(PayWay way) {
    const JXItemCsv* points = way == PayWay::Points ? get_item_of(ITM_MY_DAIJQ) : nullptr;
    return points ? points->get_item_name() : way == PayWay::Balance ? "代金券" : "";
}

void show_price(Label& label, const Purchase& offer, const std::string& words) {
    keep_in_purse(label, offer, offer.yuan(), words.empty() ? yuan_text(offer.yuan()) : words);
}

void show_price(Button& button, const Purchase& offer, const std::string& words) {
    show_price(button.title(), offer, words);
}

void show_full_price(Label& label, const Purchase& offer, int32_t yuan, const std::string& words) {
    keep_in_purse(label, offer, yuan, words);
}

void show_balance(Widget& plate, Label& label) {
    const auto show = [&plate, &label] {
        const double held = my_voucher().value_or(0);
        plate.set_visible(held >= 1);
        label.set_text(name_of_purse(PayWay::Balance) + " " + get_num_show_by_type(held, NUM_SHOW_TYPE1));
    };
    plate.listen(BAG_UPDATE, show);
    show();
}
