#include "base/numbers.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <span>

namespace {

struct Units {
    int step;  // digits from one unit to the next
    std::span<const std::string_view> names;
};

Units units_of(LanguageType language) {
    static constexpr std::string_view kChinese[] = {"", "万", "亿"};
    static constexpr std::string_view kOther[] = {"", "K", "M", "G"};
    return language == LNG_TYPE_ZH ? Units{4, kChinese} : Units{3, kOther};
}

std::string fixed(double number, int decimals) {
    std::array<char, 400> text;
    std::snprintf(text.data(), text.size(), "%.*f", decimals, number);
    return text.data();
}

std::string without_end_zeros(std::string text) {
    if (text.find('.') == std::string::npos) return text;
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text == "-0" ? "0" : text;
}

}  // namespace

NumberStyle number_style(int32_t kind, LanguageType language) {
    constexpr NumberStyle kCommon{false, false, 5};
    static constexpr NumberStyle kChinese[] = {
        kCommon,           {false, false, 5}, {false, false, 6}, {false, false, 6}, {false, false, 5},
        {false, false, 5}, {false, false, 6}, {false, false, 7}, {false, false, 7}, {false, true, 4},
    };
    static constexpr NumberStyle kOther[] = {
        kCommon,          {true, false, 5}, {false, false, 6}, {true, false, 6}, {false, false, 5},
        {true, false, 6}, {false, true, 6}, {true, false, 6},  {true, false, 7}, {true, true, 3},
    };
    if (kind < NUM_SHOW_TYPE1 || kind > NUM_SHOW_TYPE9) return kCommon;
    return (language == LNG_TYPE_ZH ? kChinese : kOther)[kind];
}

std::string get_num_show(double value, NumberStyle style, LanguageType language) {
    if (!std::isfinite(value)) return "0";
    double number = std::floor(value);
    const std::string sign = number < 0 ? "-" : "";
    number = std::abs(number);

    const Units units = units_of(language);
    size_t unit = 0;
    if (number >= std::pow(10, style.digits)) {
        const auto fits = [&](size_t k) {
            return number < std::pow(10, style.digits - 1 + static_cast<int>(k) * units.step);
        };
        for (unit = 1; unit + 1 < units.names.size() && !fits(unit);) ++unit;
    }
    const double shown = number / std::pow(10, static_cast<int>(unit) * units.step);
    const std::string whole = fixed(std::trunc(shown), 0);

    std::string text = whole;
    if (style.decimals && unit > 0) {
        text = fixed(shown, std::max(0, style.digits - 1 - static_cast<int>(whole.size())));
    } else if (style.comma && !style.decimals) {
        text = from_num_to_str(shown);
    }
    return sign + without_end_zeros(text) + std::string(units.names[unit]);
}

std::string get_num_show_by_type(double value, int32_t kind) { return get_num_show(value, number_style(kind)); }

std::string get_num_show_str(double a, double b, int32_t kind) {
    return get_num_show_by_type(a, kind) + "/" + get_num_show_by_type(b, kind);
}

std::string from_num_to_str(double number) {
    std::string text = fixed(std::trunc(number), 0);
    const size_t sign = text.starts_with('-') ? 1 : 0;
    for (size_t left = text.size(); left > 3 + sign;) text.insert(left -= 3, ",");
    return text;
}

double change_number(double number) { return std::round(number * 100) / 100; }

std::string format_number_4f(double number) { return without_end_zeros(fixed(number, 4)); }
std::string format_number_2f(double number) { return without_end_zeros(fixed(number, 2)); }

int64_t ToSecond(int64_t n) {
    int64_t result = 0;
    for (int64_t digit = 1; n > 0 && digit <= 100'000'000'000'000'000; n >>= 1, digit *= 10) result += (n & 1) * digit;
    return result;
}
