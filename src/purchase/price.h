#pragma once

#include <string>

#include "purchase/road.h"

class Button;
class Label;
class Widget;

// What stands on a button that sells for money: the price, in the purse that pays it. So a touch is enough.

/// "30元" where the shop's SDK takes money, "30代金券" where the balance pays, "30钻石券" where points do. It stays
/// true until something else is written there. `words` are the window's own for the price in money: "¥30", "30元解锁".
void show_price(Label& label, const Purchase& offer, const std::string& words = {});
void show_price(Button& button, const Purchase& offer, const std::string& words = {});

/// What the same would cost otherwise: it stands beside the price, in the same purse.
void show_full_price(Label& label, const Purchase& offer, int32_t yuan, const std::string& words);

/// "代金券 30", from now on. The plate is hidden while the balance is empty: no price names it then.
void show_balance(Widget& plate, Label& label);

std::string name_of_purse(PayWay way);  // "" for money itself

inline constexpr std::string_view MONEY_SIGN = "¥";
std::string money_text(int32_t yuan);  // "¥30", as the mall writes prices
std::string yuan_text(int32_t yuan);   // "30元", as everybody else does
