#pragma once

#include <string_view>
#include <vector>

#include "base/cells.h"

/// For cells whose numbers mean what their place says: a piece that is no number reads as 0, and nothing moves up.
std::vector<double> numbers_in_place(std::string_view text, char separator);
std::vector<int32_t> integers_in_place(std::string_view text, char separator);

/// The whole number at a place, from 0; 0 where there is none.
int32_t integer_at(const std::vector<double>& numbers, size_t place);
