#include "base/json_text.h"

#include "base/text.h"

namespace {

std::string plain(std::string_view text, UrlCoded coded) {
    return coded == UrlCoded::Yes ? UrlDecode(text) : std::string(text);
}

}  // namespace

Json jsonDecode(std::string_view text, UrlCoded coded) {
    std::optional<Json> value = text.size() < 2 ? std::nullopt : Json::parse(plain(text, coded));
    return std::move(value).value_or(Json::Fields{});
}

std::optional<Json> decodeJson(std::string_view text, UrlCoded coded) {
    const std::string object = plain(text, coded);
    return object.starts_with('{') && object.ends_with('}') ? Json::parse(object) : std::nullopt;
}
