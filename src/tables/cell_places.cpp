/*
 * Turns a separated cell into numbers that keep their places, and reads single places as whole
 * numbers.
 */
#include "tables/cell_places.h"

#include <algorithm>

#include "base/text.h"

std::vector<double> numbers_in_place(std::string_view text, char separator) {
    std::vector<double> numbers;
    for (const std::string_view piece : string_split(text, separator)) {
        // A piece that can't be read still takes its place: "5|x|7" gives 5, 0, 7.
        numbers.push_back(to_number(trim(piece)).value_or(0));
    }
    return numbers;
}

std::vector<int32_t> integers_in_place(std::string_view text, char separator) {
    const std::vector<double> numbers = numbers_in_place(text, separator);
    std::vector<int32_t> integers;
    for (size_t place = 0; place < numbers.size(); ++place) integers.push_back(integer_at(numbers, place));
    return integers;
}

int32_t integer_at(const std::vector<double>& numbers, size_t place) {
    // Clamped before the cast, which is undefined for a double outside the range: 3000000000
    // becomes 2147483647. Fractions are cut off.
    return static_cast<int32_t>(std::clamp<double>(number_at(numbers, place), INT32_MIN, INT32_MAX));
}
