#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The pieces between separators, in order. Empty pieces in the middle stay, an empty one at the end goes, and an
/// empty text has none: "5||7" gives three, "5|" one.
std::vector<std::string_view> string_split(std::string_view text, char separator);
std::vector<std::string_view> string_split(std::string_view text, std::string_view separator);  // "!!", "：", "%s"
/// Cut twice: "1,2|3" at '|' and ',' gives (1, 2) and (3).
std::vector<std::vector<std::string_view>> string_split_ex(std::string_view text, char outer, char inner);

/// The pieces point into the text, so it has to outlive them.
void string_split(std::same_as<std::string> auto&& temporary, auto separator) = delete;
void string_split_ex(std::same_as<std::string> auto&& temporary, char outer, char inner) = delete;

std::string_view trim(std::string_view text);
std::string lower(std::string_view text);
std::string replace_all(std::string text, std::string_view from, std::string_view to);

/// The whole text as a number, or none where it holds anything else.
std::optional<int64_t> to_integer(std::string_view text);
std::optional<double> to_number(std::string_view text);

/// Reads UTF-8 one character at a time. Always moves on, also over broken bytes, which read as U+FFFD.
class Utf8Reader {
public:
    explicit Utf8Reader(std::string_view text) : rest_(text) {}

    bool at_end() const { return rest_.empty(); }
    char32_t next();
    std::string_view rest() const { return rest_; }

private:
    std::string_view rest_;
};

void append_utf8(std::string& text, char32_t character);
size_t count_utf8(std::string_view text);

/// How wide a text shows, in Chinese characters: letters and digits count half, broken bytes nothing.
double get_str_real_len(std::string_view text);

/// "%20" and the like as what they stand for; a "+" stays.
std::string UrlDecode(std::string_view text);

/// The fields of a mark such as "{tp = 'img' , img = 'common/gem.png|50|50'}", as rich texts hold them. None where the
/// text is anything else.
std::optional<std::map<std::string, std::string>> StrToTable(std::string_view text);
