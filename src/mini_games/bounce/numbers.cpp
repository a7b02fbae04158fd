#include "mini_games/bounce/numbers.h"

#include "base/numbers.h"
#include "engine/image.h"

namespace {

std::pair<double, std::string> in_units(double number) {
    if (std::abs(number) >= 1e6) return {number / 1e6, "M"};
    if (std::abs(number) >= 1e3) return {number / 1e3, "K"};
    return {number, ""};
}

std::string up_to_two_decimals(double number) { return format_number_2f(change_number(number)); }

Owned<Node> make_digits(int style, std::string text) {
    std::ranges::replace(text, '.', 'P');
    const std::string set = std::to_string(style);
    return make_node<DigitImage>("mygame/ziridiv/txires/publics/Number" + set + "/N" + set, text);
}

}  // namespace

std::string number_as_km(double number) {
    const auto [count, unit] = in_units(number);
    std::string text = up_to_two_decimals(count);
    if (unit.empty()) return text;
    if (text.find('.') == std::string::npos) text += '.';
    text.resize(text.find('.') + 3, '0');
    return text + unit;
}

std::string number_to_k_m(double number) {
    const auto [count, unit] = in_units(number);
    return up_to_two_decimals(count) + unit;
}

std::string number_to_10k(double number) {
    return std::abs(number) >= 1e4 ? up_to_two_decimals(number / 1e3) + "K" : up_to_two_decimals(number);
}

Owned<Node> number_to_km_img_with(int style, double number, const std::string& prefix) {
    return make_digits(style, prefix + number_to_k_m(number));
}

Owned<Node> number_to_10km_img_with(int style, double number, const std::string& prefix) {
    return make_digits(style, prefix + number_to_10k(number));
}
