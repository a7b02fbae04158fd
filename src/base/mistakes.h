#pragma once

#include <string>
#include <string_view>
#include <vector>

/// What to tell those who write content by hand.

/// ". Is it 'saw'?" for "sow", where one of the names looks like what was written; else empty.
std::string suggest(std::string_view written, const std::vector<std::string_view>& names);

/// Where a text stops being JSON, and why: "line 3, column 5: …". Empty where it doesn't.
std::string json_fault(std::string_view text);
