#pragma once

#include <string_view>

#include "base/json.h"

/// What the shop's SDK wants to know for a payment: the price, what is bought, and who buys it where. Whoever starts
/// the payment adds the bill ("MyBill") and, where the price has one, its kind ("MoneyType").
Json create_pay_arg(double amount, std::string_view description, std::string_view goods);
