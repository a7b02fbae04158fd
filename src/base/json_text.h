#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/json.h"

/// JSON as it travels in replies, chat lines and reports, where some of its characters may be written as %XX.
enum class UrlCoded { No, Yes };

/// Always something to read fields from: an empty object where the text is too short or no JSON.
Json jsonDecode(std::string_view text, UrlCoded coded = UrlCoded::No);
/// Only an object with nothing around it, else none: for texts that may just as well be plain words.
std::optional<Json> decodeJson(std::string_view text, UrlCoded coded = UrlCoded::No);

inline std::string jsonEncode(const Json& value) { return value.dump(); }
