#pragma once

#include <cstdint>
#include <optional>
#include <string>

void load_error_code();

/// What the player reads when the server answers a request with this result code, or none: not every code is told.
/// `seconds` fills the one text that names a waiting time. With `debug` every code other than 0 says something.
std::optional<std::string> error_text(int32_t message, int32_t code, int64_t seconds = 0, bool debug = false);
