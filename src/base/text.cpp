#include "base/text.h"

#include <cctype>
#include <charconv>
#include <cmath>

std::vector<std::string_view> string_split(std::string_view text, char separator) {
    return string_split(text, std::string_view(&separator, 1));
}

std::vector<std::string_view> string_split(std::string_view text, std::string_view separator) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const size_t end = separator.empty() ? text.npos : text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == text.npos) break;
        text.remove_prefix(end + separator.size());
    }
    return pieces;
}

std::vector<std::vector<std::string_view>> string_split_ex(std::string_view text, char outer, char inner) {
    std::vector<std::vector<std::string_view>> groups;
    for (const std::string_view group : string_split(text, outer)) groups.push_back(string_split(group, inner));
    return groups;
}

std::string_view trim(std::string_view text) {
    const auto is_space = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && is_space(text.front())) text.remove_prefix(1);
    while (!text.empty() && is_space(text.back())) text.remove_suffix(1);
    return text;
}

std::string lower(std::string_view text) {
    std::string result(text);
    for (char& c : result) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return result;
}

std::string replace_all(std::string text, std::string_view from, std::string_view to) {
    if (from.empty()) return text;
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
        text.replace(at, from.size(), to);
    }
    return text;
}

namespace {

constexpr char32_t kBroken = 0xfffd;

template <class T>
std::optional<T> parse_whole(std::string_view text) {
    text = trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

}  // namespace

std::optional<int64_t> to_integer(std::string_view text) { return parse_whole<int64_t>(text); }

std::optional<double> to_number(std::string_view text) {
    const auto value = parse_whole<double>(text);
    return value && std::isfinite(*value) ? value : std::nullopt;
}

char32_t Utf8Reader::next() {
    if (rest_.empty()) return 0;
    const auto byte = [this](size_t i) { return static_cast<unsigned char>(rest_[i]); };
    const unsigned char lead = byte(0);
    const size_t length = lead < 0x80 ? 1 : lead >> 5 == 6 ? 2 : lead >> 4 == 14 ? 3 : lead >> 3 == 30 ? 4 : 0;
    if (length == 0 || length > rest_.size()) {
        rest_.remove_prefix(1);
        return kBroken;
    }
    char32_t character = length == 1 ? lead : lead & (0xff >> (length + 1));
    for (size_t i = 1; i < length; ++i) {
        if (byte(i) >> 6 != 2) {
            rest_.remove_prefix(i);
            return kBroken;
        }
        character = character << 6 | (byte(i) & 0x3f);
    }
    rest_.remove_prefix(length);
    constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool valid = character >= kLeast[length] && character <= 0x10ffff && character >> 11 != 0x1b;
    return valid ? character : kBroken;
}

void append_utf8(std::string& text, char32_t character) {
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        add(character);
    } else if (character < 0x800) {
        add(0xc0 | character >> 6), add(0x80 | (character & 0x3f));
    } else if (character < 0x10000) {
        add(0xe0 | character >> 12), add(0x80 | (character >> 6 & 0x3f)), add(0x80 | (character & 0x3f));
    } else {
        add(0xf0 | character >> 18), add(0x80 | (character >> 12 & 0x3f));
        add(0x80 | (character >> 6 & 0x3f)), add(0x80 | (character & 0x3f));
    }
}

size_t count_utf8(std::string_view text) {
    size_t count = 0;
    for (Utf8Reader reader(text); !reader.at_end(); reader.next()) ++count;
    return count;
}

double get_str_real_len(std::string_view text) {
    double width = 0;
    for (Utf8Reader reader(text); !reader.at_end();) {
        const char32_t character = reader.next();
        if (character != 0 && character != kBroken) width += character < 0x800 ? 0.5 : 1;
    }
    return width;
}

std::string UrlDecode(std::string_view text) {
    std::string result;
    for (size_t at = 0; at < text.size(); ++at) {
        unsigned char byte = 0;
        const char* const digits = text.data() + at + 1;
        const bool coded =
            text[at] == '%' && at + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        result += coded ? static_cast<char>(byte) : text[at];
        if (coded) at += 2;
    }
    return result;
}

namespace {

std::string_view take_until(std::string_view& text, size_t end) {
    const std::string_view taken = text.substr(0, end);
    text.remove_prefix(taken.size());
    return taken;
}

}  // namespace

std::optional<std::map<std::string, std::string>> StrToTable(std::string_view text) {
    text = trim(text);
    if (text.size() < 2 || text.front() != '{' || text.back() != '}') return std::nullopt;
    text = trim(text.substr(1, text.size() - 2));
    std::map<std::string, std::string> fields;
    while (!text.empty()) {
        const std::string name(trim(take_until(text, text.find('='))));
        const bool is_name = !name.empty() && !std::isdigit(static_cast<unsigned char>(name.front()));
        if (!is_name || text.empty()) return std::nullopt;
        text = trim(text.substr(1));
        if (text.empty()) return std::nullopt;
        if (const char quote = text.front(); quote == '\'' || quote == '"') {
            text.remove_prefix(1);
            fields[name] = take_until(text, text.find(quote));
            if (text.empty()) return std::nullopt;
            text = trim(text.substr(1));
        } else {
            fields[name] = trim(take_until(text, text.find(',')));
        }
        if (text.starts_with(',')) {
            text = trim(text.substr(1));
        } else if (!text.empty()) {
            return std::nullopt;
        }
    }
    return fields;
}
