#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/game_text.h"

/// What a number on the screen is, which decides how short it is written.
enum NumShowType : int32_t {
    NUM_SHOW_TYPE1 = 1,  // currencies
    NUM_SHOW_TYPE2 = 2,  // combat power
    NUM_SHOW_TYPE3 = 3,  // attributes of heroes
    NUM_SHOW_TYPE4 = 4,  // costs
    NUM_SHOW_TYPE5 = 5,  // item counts in shops and taverns
    NUM_SHOW_TYPE6 = 6,  // score of equipment
    NUM_SHOW_TYPE7 = 7,  // combat power in rankings
    NUM_SHOW_TYPE8 = 8,  // damage
    NUM_SHOW_TYPE9 = 9,  // extra attributes
};

struct NumberStyle {
    bool comma = false;     // groups of three digits
    bool decimals = false;  // behind a unit
    int digits = 6;         // a longer number gets a unit
};

NumberStyle number_style(int32_t kind, LanguageType language = g_lng_type_cur);

/// A number as players read it: 1234567 is 123万, or 1234K where the language counts in thousands.
std::string get_num_show(double value, NumberStyle style = {}, LanguageType language = g_lng_type_cur);
std::string get_num_show_by_type(double value, int32_t kind);
inline std::string get_num_show1(double value, int32_t kind = NUM_SHOW_TYPE2) {
    return get_num_show_by_type(value, kind);
}

/// "have/need", with the style of costs or of combat power.
std::string get_num_show_str(double a, double b, int32_t kind = NUM_SHOW_TYPE4);
inline std::string get_num_show1_str(double a, double b, int32_t kind = NUM_SHOW_TYPE2) {
    return get_num_show_str(a, b, kind);
}

/// The whole part, with a comma before every three digits.
std::string from_num_to_str(double number);

/// Rounded to two decimals.
double change_number(double number);

/// At most so many decimals, none that is a zero at the end: 1.5, 3, 0.25.
std::string format_number_4f(double number);
std::string format_number_2f(double number);

/// The number whose decimal digits are the binary ones of n: 6 gives 110. Reward masks are read by digit.
int64_t ToSecond(int64_t n);
