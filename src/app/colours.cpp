#include "app/colours.h"

#include <string>

#include "engine/theme.h"

Color c3b_parse(std::string_view text) {
    constexpr Color kBlack{0, 0, 0};
    if (text.size() != 4 && text.size() != 7) return kBlack;
    return color_from_hex("#" + std::string(text.substr(1))).value_or(kBlack);  // whatever stands first
}
